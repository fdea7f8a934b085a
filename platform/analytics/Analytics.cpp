/*
 * Sets up analytics and carries each event from the game to the journal, the uploader and the
 * listeners of eventSent, in that order. Headers describe the player, device and install, and go
 * with events added after them. Subscriptions keep this current: a new player renews the account
 * headers, denied consent clears what waits, and moving between background and foreground ends and
 * begins a timed session. They all call into this object, so Dispose must run before it goes away.
 * A game may bring its own analytics, which then replaces all of this.
 */
#include "platform/analytics/Analytics.h"

#include <algorithm>
#include <array>

#include "engine/core/Clock.h"
#include "engine/core/Journal.h"
#include "platform/accounts/AddAccounts.h"
#include "platform/accounts/PlatformAccountManager.h"
#include "platform/accounts/PlatformIdentification.h"
#include "platform/accounts/PlatformPlayer.h"
#include "platform/analytics/EventJournal.h"
#include "platform/consent/AddPlayerConsent.h"
#include "platform/consent/PlayerConsent.h"
#include "platform/core/VuderazPlatformBuilder.h"
#include "platform/core/events/PlatformApplicationEvents.h"
#include "platform/core/telemetry/PlatformTelemetry.h"

namespace Vuderaz::Platform {

namespace {

// One that the game has made, and goes on owning.
struct CustomAnalytics : Analytics::IAnalytics {
    explicit CustomAnalytics(std::shared_ptr<IAnalytics> taker) : taker(std::move(taker)) {}
    void SendEvent(const std::string& eventId, const TextMap& parameters, bool oneTime) override {
        taker->SendEvent(eventId, parameters, oneTime);
    }

    // Shared ownership keeps the game's object alive for as long as this wrapper.
    std::shared_ptr<IAnalytics> taker;
};

}  // namespace

VuderazPlatformBuilder& VuderazPlatformBuilder::WithAnalytics(AnalyticsOptions wanted) {
    With(ServicePlace::Identification, [legacyId = wanted.legacyAndroidVireoAppId](auto& platform) {
        AddIdentification(platform, legacyId);
    });
    With(ServicePlace::PlayerConsent, wanted.customAnalytics ? AddDisabledPlayerConsent : AddPlayerConsent);
    if (wanted.customAnalytics) {
        return With(ServicePlace::Analytics, [taker = wanted.customAnalytics](VuderazPlatform& platform) {
            // Added under the interface alone, so whoever looks for the concrete Analytics class
            // gets nothing from here.
            platform.Add<Analytics::IAnalytics, CustomAnalytics>(taker);
            platform.Report(PlatformService::Analytics);
        });
    }
    // The options are moved only here, after the steps above have taken what they need from them.
    return With(ServicePlace::Analytics, [wanted = std::move(wanted)](VuderazPlatform& platform) {
        // One object under two types: the interface for those who send events, the class for those
        // who also set identifiers or upload.
        platform.AddName<Analytics::IAnalytics>(platform.Add<Analytics::Analytics>(wanted, platform));
        platform.Report(PlatformService::Analytics);
    });
}

namespace Analytics {
namespace {

using Permission = EventUploader::Permission;

// Both hold the player's account.
constexpr std::array reservedIdentifierKeys{"VUVAccountId", "DiredPlayerId"};

// Adds the prefix only where it is missing: `racer` becomes `android-racer`, and `android-racer`
// stays as it is.
std::string WithPrefix(const std::string& appId) {
    constexpr std::string_view prefix = "android-";
    return appId.starts_with(prefix) ? appId : std::string(prefix) + appId;
}

// Consent goes first: Denied and Unknown settle the matter whoever is signed in. With any other
// status the account decides, so a player who agreed but isn't authenticated still gets Pending.
Permission PermissionOf(const PlayerConsent& consent, const Account::PlatformAccountManager& accounts) {
    switch (consent.ConsentStatus()) {
        case DataCollectionConsentStatus::Denied: return Permission::Denied;
        case DataCollectionConsentStatus::Unknown: return Permission::Pending;
        default: break;
    }
    return accounts.Status() == Account::AuthenticationStatus::Authenticated ? Permission::Granted
                                                                             : Permission::Pending;
}

}  // namespace

// The event `level_up` with level 3 and mode hard becomes `level_up level=3 mode=hard`.
void WriteDown(const std::string& eventId, const TextMap& parameters) {
    std::string entry = eventId;
    for (const auto& [key, value] : parameters) entry += ' ' + key + '=' + value;
    Engine::Journal::Instance().Write(Engine::Journal::Kind::Analytics, std::move(entry));
}

// The order of the members matters: the uploader's permission check reads `consent`, and the
// subscriptions use the uploader, so each has to exist before what relies on it.
Analytics::Analytics(const AnalyticsOptions& options, VuderazPlatform& platform)
    : identification(platform.Get<PlatformIdentification>()),
      consent(platform.Get<PlayerConsent>()),
      events(platform.Get<PlatformApplicationEvents>()),
      logger(platform.Get<PlatformLogger>()),
      uploader(WithPrefix(options.vireoAppId), platform.File("events.json"),
               platform.Get<IPlatformNetworking>(), events,
               [this, &accounts = platform.Get<Account::PlatformAccountManager>()] {
                   // Worked out anew whenever the uploader asks, so a change of consent or account
                   // counts without being passed on.
                   return PermissionOf(consent, accounts);
               }),
      sessionDuration(platform.Get<PlatformTelemetry>().Metrics().CreateHistogram(
          "vuderaz.platform.sdk.analytics.session_duration")),
      playerChanges(identification.PlayerUpdated.Subscribe([this](const auto&) { TellWhoPlays(); })),
      // Also for those who think again: it was forbidden once.
      consentChanges(consent.WhenConsentStatusUpdated([this](DataCollectionConsentStatus status) {
          // Events that were gathered while the answer was pending go too. Other statuses leave
          // them waiting.
          if (status == DataCollectionConsentStatus::Denied) uploader.Forget();
      })),
      leaving(events.ApplicationEnteredBackground.Subscribe([this] {
          // The system may end a game in the background without another word, so waiting events
          // are saved now.
          EndSession();
          uploader.Save();
      })),
      returning(events.ApplicationEnteredForeground.Subscribe([this] { BeginSession(); })) {
    // Called once by hand, so that the account headers are there even if the player never changes.
    TellWhoPlays();
    const InstallInfo& first = identification.FirstInstall();
    for (const auto& [key, value] :
         TextMap{{"device_id", identification.DeviceId()},
                 {"install_id", identification.CurrentInstall().gameInstallId},
                 {"first_install_date", Engine::ToISO8601String(first.GameInstallDate())},
                 {"first_install_version", first.gameVersion},
                 {"first_install_build", first.gameBuildNumber},
                 {"is_reinstall", identification.IsReinstall() ? "true" : "false"},
                 {"is_debug_build", options.isDebugBuild ? "true" : "false"}})
        uploader.SetHeader(key, value);
    // The game counts as being in front of the player from the start, without waiting for a
    // foreground event.
    BeginSession();
}

// The subscriptions end first, so that no callback reaches an uploader that is already disposed.
// The running session is then measured, unless the background has ended it before.
void Analytics::Dispose() {
    identification.PlayerUpdated.Unsubscribe(playerChanges);
    consent.Unsubscribe(consentChanges);
    events.ApplicationEnteredBackground.Unsubscribe(leaving);
    events.ApplicationEnteredForeground.Unsubscribe(returning);
    EndSession();
    uploader.Dispose();
}

// The journal and the listeners get every event whatever the player's consent; only the uploader
// turns events away.
void Analytics::SendEvent(const std::string& eventId, const TextMap& parameters, bool oneTime) {
    WriteDown(eventId, parameters);
    uploader.Add(eventId, parameters, oneTime);
    eventSent(eventId, parameters);
}

void Analytics::SetIdentifier(const std::string& key, const std::string& value) {
    if (std::ranges::find(reservedIdentifierKeys, key) != reservedIdentifierKeys.end()) return;
    logger.LogDebug("[Analytics] Setting header identifier: (key: {0}, value: {1})", key, value);
    // True for an empty key and for one of nothing but blanks. A key such as ` a` passes, and
    // keeps its blank.
    if (key.find_first_not_of(" \t\r\n") == key.npos) {
        logger.LogDebug("[Analytics] Empty header identifier detected, skipping (value: '{0}')", value);
        return;
    }
    uploader.SetHeader(key, value);
}

// Both keys carry the same account id, and setting them again overwrites the former player's.
void Analytics::TellWhoPlays() {
    for (const char* key : reservedIdentifierKeys)
        uploader.SetHeader(key, identification.Player().AccountId());
}

void Analytics::BeginSession() { sessionStart = Engine::Clock::Current().Stopwatch(); }

// The exchange empties the start, so going to the background and then disposing measures one
// session, not two. The length is observed in milliseconds: 90 seconds give 90000.
void Analytics::EndSession() {
    if (!sessionStart) return;
    const auto length = Engine::Clock::Current().Stopwatch() - *std::exchange(sessionStart, std::nullopt);
    sessionDuration.Observe(std::chrono::duration<double, std::milli>(length).count());
}

}  // namespace Analytics
}  // namespace Vuderaz::Platform
