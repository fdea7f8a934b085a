#include "platform/notifications/PushTags.h"

#include <unicode/uchar.h>

#include <algorithm>

#include "engine/core/Journal.h"
#include "engine/core/Text.h"
#include "platform/accounts/PlatformIdentification.h"
#include "platform/accounts/PlatformPlayer.h"

namespace Vuderaz::Platform {

namespace {

// It names the player, so it stands in the log, and not on the terminal.
void Tell(const std::string& what) {
    Engine::Journal::Instance().Write(Engine::Journal::Kind::Server, "[Push] " + what);
}

Result<> CheckTag(const std::string& tag) {
    const std::u32string letters = Engine::ToCodePoints(tag);
    const auto isBlank = [](char32_t letter) { return u_isUWhiteSpace(static_cast<UChar32>(letter)); };
    const auto isAllowed = [](char32_t letter) {
        return letter == '_' || letter == '-' || u_isalnum(static_cast<UChar32>(letter));
    };
    if (std::ranges::all_of(letters, isBlank))
        return Engine::MakeError("Tag cannot be null, empty, or whitespace.");
    if (!std::ranges::all_of(letters, isAllowed)) {
        return Engine::MakeError(
            "Tag contains invalid characters. Only alphanumeric characters and an underscore or hyphen are "
            "allowed.");
    }
    if (Engine::ToLower(tag) != tag) return Engine::MakeError("Tag must be in lowercase.");
    return {};
}

}  // namespace

PushTags::PushTags(std::string wanted, PlatformIdentification& identification, PlatformLogger logger)
    : pushId(std::move(wanted)),
      identification(identification),
      logger(std::move(logger)),
      playerChanges(identification.PlayerUpdated, [this](const auto&) {
          if (isEnabled) TellWhoPlays();
      }) {}

void PushTags::Enable() {
    if (isEnabled) return logger.LogInfo("[NotificationCenter] Push already enabled.");
    if (pushId.empty()) return logger.LogInfo("[NotificationCenter] Push id not provided.");
    isEnabled = true;
    TellWhoPlays();
}

void PushTags::TellWhoPlays() const {
    const std::string& player = identification.Player().PublicPlayerId();
    if (!player.empty()) Tell(pushId + " belongs to player " + player);
}

Result<> PushTags::Set(const std::string& tag, const Engine::FormatArgument& value) const {
    if (!isEnabled) return Engine::MakeError("Cannot set tags because push notifications are disabled.");
    Result<> checked = CheckTag(tag);
    if (checked) Tell("The tag " + tag + " is " + value.Text({}, {}));
    return checked;
}

Result<> PushTags::Remove(const std::string& tag) const {
    if (!isEnabled) return Engine::MakeError("Trying to remove tags, with push disabled.");
    Result<> checked = CheckTag(tag);
    if (checked) Tell("The tag " + tag + " is gone");
    return checked;
}

}  // namespace Vuderaz::Platform
