#pragma once

#include <cstdint>
#include <string>

#include "engine/core/DateTime.h"
#include "engine/core/Event.h"
#include "engine/data/Members.h"
#include "platform/core/FilePersistency.h"
#include "platform/core/logging/PlatformLogger.h"

namespace Vuderaz::Platform {

class PlatformPlayer;
class TrackingTransparency;
struct PlatformIdentity;

namespace Account {
struct PlayerAccount;
}

// One installation of the game on this device.
struct InstallInfo {
    std::string platformVersion, gameVersion, gameBuildNumber, gameInstallId;
    std::int64_t gameInstallTimestamp = 0;  // seconds since 1970

    Engine::DateTime GameInstallDate() const;

    static auto Fields() {
        using Own = InstallInfo;
        return Engine::Members<&Own::platformVersion, &Own::gameVersion, &Own::gameBuildNumber,
                               &Own::gameInstallId, &Own::gameInstallTimestamp>();
    }
};

// What the device remembers of earlier runs of the game.
struct SessionRecord {
    InstallInfo currentInstall, firstInstall;
    std::int64_t sessionCount = 0;
    std::int64_t lastSessionStartTimestamp = 0, currentSessionStartTimestamp = 0;  // seconds since 1970

    static auto Fields() {
        using Own = SessionRecord;
        return Engine::Members<&Own::currentInstall, &Own::firstInstall, &Own::sessionCount,
                               &Own::lastSessionStartTimestamp, &Own::currentSessionStartTimestamp>();
    }
};

// Tells who plays, on which device, since when and how often.
class PlatformIdentification {
public:
    // Counts this run of the game as a session.
    PlatformIdentification(const PlatformIdentity& identity, PlatformPlayer& player,
                           const TrackingTransparency& tracking, FilePersistency file,
                           const std::string& legacyVireoAppId, PlatformLogger logger);

    const PlatformPlayer& Player() const { return player; }
    // Whenever a server has told who plays.
    Engine::Event<const PlatformPlayer&> PlayerUpdated;
    void UpdatePlayer(const Account::PlayerAccount& account);

    const PlatformIdentity& Game() const { return identity; }
    // Stays the same when the game is installed once more, as far as the device tells.
    const std::string& DeviceId() const { return record.firstInstall.gameInstallId; }
    const std::string& AdId() const;

    const InstallInfo& CurrentInstall() const { return record.currentInstall; }
    const InstallInfo& FirstInstall() const { return record.firstInstall; }
    bool IsReinstall() const { return CurrentInstall().gameInstallId != FirstInstall().gameInstallId; }
    bool IsFirstSession() const { return record.sessionCount == 1; }
    std::int64_t SessionCount() const { return record.sessionCount; }
    Engine::DateTime CurrentSessionStartDate() const;
    Engine::DateTime PreviousSessionStartDate() const;
    Engine::TimeSpan SessionDuration() const;

private:
    void Generate();
    void RecognizeReinstall();
    void RecognizeInstall(const std::string& legacyVireoAppId);
    void CountSession();

    const PlatformIdentity& identity;
    PlatformPlayer& player;
    const TrackingTransparency& tracking;
    FilePersistency file;
    PlatformLogger logger;
    SessionRecord record;
};

}  // namespace Vuderaz::Platform
