/*
 * Keeps one JSON document in step with a web service and tells listeners when it changes. Begin,
 * ForceUpdate, a return to the foreground and a sign-in all lead to Download, which lets one
 * request run at a time. Fetch waits for an account, sends the query and hands the answer to Take,
 * which starts over, fails, or passes the document on to UpdateLocalConfig to be compared, stored
 * and announced. The flags and the player's id carry the state between these steps.
 */
#include "platform/configuration/RemoteConfig.h"

#include <ranges>

#include "engine/async/Timeout.h"
#include "engine/core/Clock.h"
#include "engine/core/Crypto.h"
#include "engine/core/EnumNames.h"
#include "engine/storage/PreferenceStore.h"
#include "platform/accounts/PlatformAccountManager.h"
#include "platform/accounts/PlatformIdentification.h"
#include "platform/accounts/PlatformPlayer.h"
#include "platform/analytics/IAnalytics.h"
#include "platform/core/VuderazPlatformBuilder.h"
#include "platform/core/device/IPlatformDeviceInfo.h"
#include "platform/core/events/PlatformApplicationEvents.h"
#include "platform/core/networking/PlatformServiceHosts.h"

namespace Vuderaz::Platform {

using Engine::Json;

VuderazPlatformBuilder& VuderazPlatformBuilder::WithRemoteConfig(RemoteConfigOptions wanted) {
    return With(ServicePlace::RemoteConfig, [wanted = std::move(wanted)](VuderazPlatform& platform) {
        // Where no analytics service is registered when this step runs, no remote configuration is
        // added here.
        if (platform.Find<Analytics::IAnalytics>()) platform.Add<RemoteConfig>(wanted, platform);
    });
}

namespace {

// What is newer needn't be asked for again when the player comes back.
constexpr std::chrono::seconds freshFor(660);
// Whoever signs in later is asked about then.
constexpr int patience = 30'000;  // milliseconds

}  // namespace

// Loads what the device remembers but asks for nothing yet: the first request comes from Begin or
// from one of the two listeners. The environment's name is part of the storage key, so documents
// of different environments don't overwrite each other.
RemoteConfig::RemoteConfig(const RemoteConfigOptions& options, VuderazPlatform& platform)
    : service(platform.Get<IPlatformNetworking>(), PlatformServiceHosts::RemoteConfigHost,
              JudgeByKindOfStatus),
      storageKey("RemoteConfig.CacheData." + std::string(Engine::NameOf(platform.Environment()))),
      identification(platform.Get<PlatformIdentification>()),
      device(platform.Get<IPlatformDeviceInfo>()),
      accounts(platform.Get<Account::PlatformAccountManager>()),
      logger(platform.Get<PlatformLogger>()),
      returning(platform.Get<PlatformApplicationEvents>().ApplicationEnteredForeground,
                [this] {
                    // Counted from the start of the last download, even one that failed: after 600
                    // seconds nothing happens, after 700 it is fetched again.
                    if (Engine::Clock::Current().Stopwatch() - downloadTime > freshFor) Download();
                }),
      signingIn(platform.Get<Account::PlatformAccountManager>().OnAuthenticated,
                [this] { DownloadForAnother(); }) {
    debugText = options.defaultDebugConfig;
    debugConfigs = options.debugConfigs;
    if (!options.user.empty() && !options.password.empty())
        headers.Set("Authorization", "Basic " + Engine::ToBase64(options.user + ':' + options.password));
    const std::string stored = Engine::PreferenceStore::Current().Get(storageKey, "");
    FromJson<Json>(stored).IfSuccess([this](const Json& known) {
        if (known.is_object()) document = known;
    });
}

TextMap RemoteConfig::QueryParameters() const {
    const PlatformIdentity& game = identification.Game();
    const TextMap usual{{"region", device.Region().countryCode},
                        {"language", device.Region().languageCode},
                        {"os_v", device.System().version},
                        {"device_type", device.Model()},
                        {"adid", identification.AdId()},
                        {"activation_date",
                         Engine::FormatDate(identification.FirstInstall().GameInstallDate(), "yyyy-MM-dd")},
                        {"fiu", identification.DeviceId()},
                        {"fresh_install", identification.IsFirstSession() ? "True" : "False"},
                        {"platform", "android"},
                        {"lib_v", std::string(PlatformIdentity::platformVersion)},
                        {"game_v", game.gameVersion},
                        {"bundle_id", game.bundleId},
                        {"build_n", game.gameBuildNumber == "0" ? "1" : game.gameBuildNumber},
                        {"player_id", identification.Player().AccountId()},
                        {"project_id", game.gameTokenId},
                        {"project_environment", std::string(ToLowercaseString(game.environment))}};
    // The game's own don't take the place of the usual ones: both are told, one after the other.
    TextMap parameters;
    // With a usual region of US and custom entries region=DE and level=5, region=US is followed by
    // region=DE, and level=5 comes after the usual names. Fetch turns the order round, so the
    // custom DE is sent ahead of US.
    for (const auto& [key, value] : usual) {
        parameters.Add(key) = value;
        if (const std::string* own = customParameters.Find(key)) parameters.Add(key) = *own;
    }
    for (const auto& [key, value] : customParameters) {
        if (!usual.Contains(key)) parameters.Add(key) = value;
    }
    return parameters;
}

void RemoteConfig::AddCustomParameters(const TextMap& parameters) {
    for (const auto& [key, value] : parameters) customParameters.Set(key, value);
}

void RemoteConfig::ForceUpdate() {
    // Stays set until UpdateLocalConfig uses it up, so after a forced download that fails, the
    // next good answer is still announced as a change.
    isForced = true;
    if (isDownloading) shouldDownloadAgain = true;
    Download();
}

// An empty player during a download means that Fetch still waits for the sign-in and will ask for
// whoever it finds, so no repeat is needed. If A's request is on its way when B signs in, A's
// answer is dropped and B's is fetched.
void RemoteConfig::DownloadForAnother() {
    if (accounts.Account()->id == player) return;
    // What is under way for somebody else counts for nothing.
    shouldDownloadAgain |= !player.empty() && isDownloading;
    Download();
}

void RemoteConfig::Download() {
    if (isDownloading) return;
    isDownloading = true;
    player.clear();
    downloadTime = Engine::Clock::Current().Stopwatch();
    DownloadStarted();
    Fetch();
}

// Ends as cancelled with the platform, and so never touches a service that is gone.
Engine::Task<> RemoteConfig::Fetch() {
    const Engine::Handle<RemoteConfig> self(*this);
    try {
        // Only then it's known for whom this is.
        co_await Engine::WithTimeout(accounts.SignedIn(), patience);
    } catch (const Engine::OperationCancelled&) {
        // Goes through Take rather than Fail, because Take clears isDownloading; without that no
        // later download could start.
        if (self) self->Take(Engine::MakeError("Nobody has signed in"));
        co_return;
    }
    player = accounts.Account()->id;
    // What was added last is sent first.
    const TextMap parameters = QueryParameters();
    TextMap query;
    for (const auto& [key, value] : parameters | std::views::reverse) {
        if (!value.empty()) query.Add(key) = value;
    }
    const Result<WithStatus<Json>> answer = co_await service.Ask<WithStatus<Json>>(
        {.route = "GET /config", .query = std::move(query), .headers = headers});
    Take(answer);
}

void RemoteConfig::Take(const Result<WithStatus<Json>>& answer) {
    // Cleared first, or the Download below would return at once. The exchange uses up the wish for
    // a repeat, and the dropped answer raises neither DownloadFinished nor DownloadFailed.
    isDownloading = false;
    if (std::exchange(shouldDownloadAgain, false)) return Download();
    if (!answer) return Fail(Engine::Describe(answer.error()));
    // A null answer is replaced by a copy of the known document, so it ends in ConfigUnchanged, or
    // in ConfigChanged after ForceUpdate.
    const Json& newest = answer->answer;
    // A page that some network puts in the way is no configuration.
    if (!newest.is_null() && !newest.is_object()) return Fail("The answer is no object");
    // Nothing is said where nothing is new.
    UpdateLocalConfig(newest.is_null() ? Json(document) : newest);
    DownloadFinished();
}

// Whoever signs in next is asked about anew.
void RemoteConfig::Fail(const std::string& reason) {
    player.clear();
    DownloadFailed(reason);
}

void RemoteConfig::UpdateLocalConfig(const Json& newest) {
    // The exchange stands first so that the flag is used up even when the documents differ. Behind
    // the comparison it could survive and make a later equal answer count as a change.
    if (!std::exchange(isForced, false) && newest == document) return ConfigUnchanged();
    document = newest;
    Engine::PreferenceStore::Current().Set(storageKey, ToJson(document));
    ConfigChanged();
}

}  // namespace Vuderaz::Platform
