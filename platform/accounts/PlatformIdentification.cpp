/*
 * Keeps the record of this game's installs and sessions, and passes on who plays. The constructor
 * does the work on the record: it reads or generates it, corrects its identifiers from the
 * device's preferences, counts the session and writes the result once. After that the getters
 * answer from memory. UpdatePlayer leaves the record alone, hands the account to the player object
 * and tells the listeners.
 */
#include "platform/accounts/PlatformIdentification.h"

#include "engine/core/Clock.h"
#include "engine/core/Uuid.h"
#include "engine/storage/PreferenceStore.h"
#include "platform/accounts/PlatformPlayer.h"
#include "platform/core/PlatformIdentity.h"
#include "platform/core/device/TrackingTransparency.h"

namespace Vuderaz::Platform {
namespace {

using Engine::DateTime;

DateTime FromUnixSeconds(std::int64_t seconds) { return DateTime::FromUnix(std::chrono::seconds(seconds)); }
std::int64_t Now() { return Engine::Clock::Current().UtcNow().UnixSeconds(); }

}  // namespace

DateTime InstallInfo::GameInstallDate() const { return FromUnixSeconds(gameInstallTimestamp); }

PlatformIdentification::PlatformIdentification(const PlatformIdentity& identity, PlatformPlayer& player,
                                               const TrackingTransparency& tracking, FilePersistency wanted,
                                               const std::string& legacyVireoAppId,
                                               PlatformLogger wantedLogger)
    : identity(identity),
      player(player),
      tracking(tracking),
      file(std::move(wanted)),
      logger(std::move(wantedLogger)) {
    logger.LogInfo("[Identification] Platform running for TenantID {0}", identity.TenantId());
    // A record without a first install identifier counts as none, since DeviceId would be empty
    // with it.
    if (std::optional<SessionRecord> stored = file.Read<SessionRecord>();
        stored && !stored->firstInstall.gameInstallId.empty()) {
        record = *std::move(stored);
    } else {
        Generate();
    }
    RecognizeReinstall();
    RecognizeInstall(legacyVireoAppId);
    CountSession();
    if (const Engine::Result<> written = file.Write(record); !written) {
        logger.LogWarning(written.error(), "[Identification] Failed to save data due to IO error: {0}",
                          Engine::Describe(written.error()));
    }
}

void PlatformIdentification::Generate() {
    logger.LogInfo("[Identification] No data found on storage. Generating new identification data.");
    record = {};
    // Both installs share one new identifier. With two of them, IsReinstall would be true on a new
    // device.
    record.firstInstall =
        record.currentInstall = {std::string(PlatformIdentity::platformVersion), identity.gameVersion,
                                 identity.gameBuildNumber, Engine::NewUuid(), Now()};
    record.currentSessionStartTimestamp = Now();
}

// Computers forget a game with its files. To try what a phone would remember, set what it would tell.
void PlatformIdentification::RecognizeReinstall() {
    const Engine::PreferenceStore& device = Engine::PreferenceStore::Current();
    const std::string id = device.Get("Device.FirstInstallId", "");
    const std::int32_t time = device.Get("Device.FirstInstallTimestamp", 0);
    // If the file is gone, Generate has made up N while the device still tells F: the first
    // install becomes F, the current one stays N, and IsReinstall is true. Identifier and time are
    // replaced together or not at all.
    if (id.empty() || time <= 0 || id == DeviceId()) return;
    record.firstInstall.gameInstallId = id;
    record.firstInstall.gameInstallTimestamp = time;
}

void PlatformIdentification::RecognizeInstall(const std::string& legacyVireoAppId) {
    if (legacyVireoAppId.empty()) return;
    const std::string id = Engine::PreferenceStore::Current().Get("Device.InstallId." + legacyVireoAppId, "");
    // The first install isn't touched, so DeviceId stays the same.
    if (!id.empty()) record.currentInstall.gameInstallId = id;
}

void PlatformIdentification::CountSession() {
    ++record.sessionCount;
    // A run at 5000 after one at 1000 gets 1000 as the last start and 5000 as the current one.
    // This has to come before the current start is overwritten. In the very first run, the last
    // start is the time that Generate has just set.
    if (record.currentSessionStartTimestamp != 0)
        record.lastSessionStartTimestamp = record.currentSessionStartTimestamp;
    record.currentSessionStartTimestamp = Now();
}

void PlatformIdentification::UpdatePlayer(const Account::PlayerAccount& account) {
    player.UpdatePlayer(account);
    logger.LogInfo("[Identification] Player's AccountID is now {0}", player.AccountId());
    // Raised after the player has changed, so listeners see the new account.
    PlayerUpdated(player);
}

const std::string& PlatformIdentification::AdId() const { return tracking.AdvertisementId(); }

DateTime PlatformIdentification::CurrentSessionStartDate() const {
    return FromUnixSeconds(record.currentSessionStartTimestamp);
}
DateTime PlatformIdentification::PreviousSessionStartDate() const {
    return FromUnixSeconds(record.lastSessionStartTimestamp);
}
Engine::TimeSpan PlatformIdentification::SessionDuration() const {
    // The start is kept in whole seconds, so the result may be off by a part of one.
    return Engine::Clock::Current().UtcNow() - CurrentSessionStartDate();
}

}  // namespace Vuderaz::Platform
