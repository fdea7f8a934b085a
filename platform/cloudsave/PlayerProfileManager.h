#pragma once

#include <optional>
#include <string>
#include <vector>

#include "platform/cloudsave/CloudSaveClient.h"

namespace Vuderaz::Platform {

// What players show of themselves to others.
struct PlayerProfile {
    std::string name, accountId, region, pictureUrl;
    std::optional<TextMap> metadata;

    static auto Fields() {
        using Own = PlayerProfile;
        return Engine::Members<Engine::As("Name", &Own::name), Engine::As("AccountID", &Own::accountId),
                               Engine::As("Region", &Own::region), Engine::As("PictureURL", &Own::pictureUrl),
                               Engine::As("Metadata", &Own::metadata)>();
    }
};

// The player's own profile, which the device remembers as well, and those of others.
class PlayerProfileManager {
public:
    PlayerProfileManager(const std::string& storageFolder, const CloudSave::CloudSaveClient& cloudSave,
                         const PlatformIdentification& identification);

    // None until one was published or fetched on this device.
    const std::optional<PlayerProfile>& Profile() const { return profile; }

    Engine::Task<Result<PlayerProfile>> FetchPlayerProfile();
    // By account. Players without a profile are left out.
    Engine::Task<Result<Engine::OrderedMap<std::string, PlayerProfile>>> FetchPublicPlayerProfiles(
        std::vector<std::string> accountIds) const;
    // The device remembers it even when nobody can be told.
    Engine::Task<Result<>> PublishPlayerProfile(PlayerProfile wanted);

private:
    void Remember(PlayerProfile newest);

    std::string storageKey;
    const CloudSave::CloudSaveClient& cloudSave;
    const PlatformIdentification& identification;
    std::optional<PlayerProfile> profile;
};

}  // namespace Vuderaz::Platform
