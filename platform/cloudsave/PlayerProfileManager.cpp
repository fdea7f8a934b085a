/*
 * Publishes, fetches and remembers player profiles, which are kept as public documents under one
 * shared ID, told apart by account. The player's own profile is fetched the same way as those of
 * others and gets the same cleaning; Remember then replaces both the copy in memory and the one in
 * the preference store. The constructor reads the stored copy back, so a profile can be known
 * before any request.
 */
#include "platform/cloudsave/PlayerProfileManager.h"

#include "engine/core/PlainName.h"
#include "engine/storage/PreferenceStore.h"
#include "platform/accounts/PlatformIdentification.h"
#include "platform/accounts/PlatformPlayer.h"
#include "platform/core/networking/PlatformServiceHosts.h"

namespace Vuderaz::Platform {
namespace {

using Engine::Task;

constexpr const char* documentId = "vuderaz-platform-player-profile";

// As the device remembers a profile: without what only servers need.
struct LocalProfile {
    std::string name, region, pictureURL, accountId;

    static auto Fields() {
        using Own = LocalProfile;
        return Engine::Members<&Own::name, &Own::region, &Own::pictureURL, &Own::accountId>();
    }
};

// Others write their profiles themselves. Whoever has a picture on a host of their own would learn who looks
// at it.
PlayerProfile Harmless(PlayerProfile profile) {
    profile.name = Engine::PlainName(profile.name);
    if (!PlatformServiceHosts::IsOurs(PlatformServiceHosts::HostOf(profile.pictureUrl)))
        profile.pictureUrl.clear();
    return profile;
}

}  // namespace

PlayerProfileManager::PlayerProfileManager(const std::string& storageFolder,
                                           const CloudSave::CloudSaveClient& cloudSave,
                                           const PlatformIdentification& identification)
    : storageKey(storageFolder + "-playerProfile"),
      cloudSave(cloudSave),
      identification(identification) {
    // Nothing stored, or text that can't be read as a profile, leaves the profile unset rather
    // than failing.
    const std::string stored = Engine::PreferenceStore::Current().Get(storageKey, "");
    if (stored.empty()) return;
    FromJson<LocalProfile>(stored).IfSuccess([this](const LocalProfile& known) {
        // Filled by position in the order of PlayerProfile, where accountId comes second, while
        // LocalProfile has it last. All four are strings, so a mix-up would still compile.
        // Metadata was never stored and is therefore unset after a restart.
        profile = {known.name, known.accountId, known.region, known.pictureURL, std::nullopt};
    });
}

void PlayerProfileManager::Remember(PlayerProfile newest) {
    profile = std::move(newest);
    // Reads from the member, because newest has just been moved from.
    const LocalProfile known{profile->name, profile->region, profile->pictureUrl, profile->accountId};
    Engine::PreferenceStore::Current().Set(storageKey, ToJson(known));
}

Task<Result<Engine::OrderedMap<std::string, PlayerProfile>>> PlayerProfileManager::FetchPublicPlayerProfiles(
    std::vector<std::string> accountIds) const {
    const Result<CloudSave::PublicDocuments<PlayerProfile>> documents =
        co_await cloudSave.FetchPublicDocuments<PlayerProfile>(documentId, std::move(accountIds));
    if (!documents) co_return documents.error();
    Engine::OrderedMap<std::string, PlayerProfile> profiles;
    // The key is the account that the service names for the document, not the accountId inside the
    // data, which its owner wrote.
    for (const auto& document : *documents) profiles.Set(document.accountId, Harmless(document.data));
    co_return profiles;
}

Task<Result<PlayerProfile>> PlayerProfileManager::FetchPlayerProfile() {
    const Result<Engine::OrderedMap<std::string, PlayerProfile>> profiles =
        co_await FetchPublicPlayerProfiles({identification.Player().AccountId()});
    if (!profiles) co_return profiles.error();
    const PlayerProfile* own = profiles->Find(identification.Player().AccountId());
    // The request itself succeeded here, but brought no document for this account, so the error is
    // made on the device.
    if (!own) co_return Engine::MakeError<CloudSave::CloudSaveError>(404, "Player Profile not found");
    Remember(*own);
    co_return *profile;
}

Task<Result<>> PlayerProfileManager::PublishPlayerProfile(PlayerProfile wanted) {
    // Whatever account the caller filled in is replaced by that of the current player.
    wanted.accountId = identification.Player().AccountId();
    Remember(std::move(wanted));
    // Sends the remembered copy, since wanted was moved away. It still has its metadata, which
    // only the stored copy lacks.
    const Result<CloudSave::PublishDocumentResponse> published =
        co_await cloudSave.PublishPublicDocument(documentId, *profile);
    co_return published ? Result<>() : Result<>(published.error());
}

}  // namespace Vuderaz::Platform
