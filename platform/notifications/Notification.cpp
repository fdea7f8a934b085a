/*
 * Finds the next time of a repeating notification, and refuses notifications whose texts are too
 * long or empty or that have no fire time.
 */
#include "platform/notifications/Notification.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/core/Text.h"

namespace Vuderaz::Platform {
namespace {

constexpr std::size_t maxTitleSize = 50, maxDescriptionSize = 150;

}  // namespace

std::optional<Notification> Notification::Next() const {
    // This also keeps the division below from a pause of zero.
    if (repeatSeconds <= 0 || !fireTime) return std::nullopt;
    const Engine::TimeSpan pause = std::chrono::seconds(repeatSeconds);
    const Engine::Clock& clock = Engine::Clock::Current();
    const Engine::TimeSpan late = std::max(Engine::TimeSpan::zero(), clock.UtcNow() - clock.ToUtc(*fireTime));
    Notification next = *this;
    // Skips the times already missed: due at 10:00 and repeating every 3600 seconds, at 12:30 it
    // is 9000 seconds late, so 2 + 1 pauses lead to 13:00. One that isn't late moves on by a
    // single pause.
    next.fireTime = *fireTime + (late / pause + 1) * pause;
    return next;
}

Engine::Result<> Check(const Notification& notification) {
    const struct {
        const char* name;
        const std::string& text;
        std::size_t maxSize;
    } texts[]{{"Title", notification.title, maxTitleSize},
              {"Description", notification.description, maxDescriptionSize}};
    for (const auto& [name, text, maxSize] : texts) {
        // Counted in UTF-16 units, not bytes: "é" is one, and most emoji are two or more.
        if (Engine::ToUtf16(text).size() > maxSize) {
            return Engine::MakeError(
                Engine::Format("{0} exceeded the maximum size of {1} characters.", name, maxSize));
        }
    }
    for (const auto& [name, text, maxSize] : texts) {
        if (text.empty()) return Engine::MakeError(std::string(name) + " cannot be null or empty.");
    }
    if (!notification.fireTime) return Engine::MakeError("Cannot create notification without a trigger");
    return {};
}

}  // namespace Vuderaz::Platform
