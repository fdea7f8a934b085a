#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "platform/core/VuderazPlatform.h"
#include "platform/core/logging/PlatformLoggerOptions.h"
#include "platform/core/networking/PlatformRequest.h"
#include "platform/core/telemetry/TelemetryOptions.h"

namespace Vuderaz::Platform {

struct ABTestOptions;
struct AnalyticsOptions;
struct AudienceOptions;
struct ClansOptions;
struct ConfigurationOptions;
struct FriendsOptions;
struct LiveOpsOptions;
struct MetagameConnectionOptions;
struct NotificationCenterOptions;
struct PurchasesOptions;
struct RemoteConfigOptions;
struct WalletOptions;
namespace Store {
struct StoreOptions;
}

// The order in which services join the core. Each finds those before it on the platform.
enum class ServicePlace {
    // Every platform has these, and can't do without them.
    PlayerConsent,
    Identification,
    CloudSave,
    Accounts,
    // These are there when they were asked for.
    Analytics,
    LiveOps,
    Singular,
    Leaderboards,
    NotificationCenter,
    Adjust,
    DeepLink,
    Friends,
    UserReport,
    Configuration,
    RemoteConfig,
    ABTest,
    MetagameConnection,
    Wallet,
    Store,
    Purchases,
    Clans,
    Audiences,
};

// Puts a platform together, once at the start of the game:
//
//     VuderazPlatformBuilder builder({"loopride", PlatformEnvironment::Production});
//     builder.WithAnalytics({"android-loopride"}).WithDeepLink();
//     platform = builder.Build();
class VuderazPlatformBuilder {
public:
    // Throws std::invalid_argument for an environment that doesn't exist.
    explicit VuderazPlatformBuilder(VuderazPlatformOptions options);

    VuderazPlatformBuilder& WithLoggerOptions(PlatformLoggerOptions options);
    VuderazPlatformBuilder& WithNetworkingOptions(PlatformNetworkingOptions options);
    VuderazPlatformBuilder& WithTelemetry(TelemetryOptions options);
    // Plays as this account instead of the one that the device remembers.
    VuderazPlatformBuilder& WithPlayer(std::string accountId);
    VuderazPlatformBuilder& WithCustomStoragePath(std::filesystem::path path);

    // Each time the player was signed in, or couldn't be. Handlers add up.
    using AuthenticationHandler = std::function<void(VuderazPlatform&, const PlatformAuthenticationResult&)>;
    VuderazPlatformBuilder& WithAuthenticationResultHandler(AuthenticationHandler handler);

    // What the game asks for beyond that. Each of these is written beside its service. A service that lacks
    // what it needs is left out: notifications, attribution, remote configuration and all that is paid with
    // need analytics, friends need links, tests need the remote configuration, audiences need the live
    // offers' options.
    VuderazPlatformBuilder& WithAnalytics(AnalyticsOptions options);
    VuderazPlatformBuilder& WithSingular();
    VuderazPlatformBuilder& WithLeaderboards();
    VuderazPlatformBuilder& WithNotificationCenter(NotificationCenterOptions options);
    VuderazPlatformBuilder& WithAdjust();
    VuderazPlatformBuilder& WithDeepLink();
    VuderazPlatformBuilder& WithFriends(FriendsOptions options);
    VuderazPlatformBuilder& WithUserReport();
    VuderazPlatformBuilder& WithConfiguration(ConfigurationOptions options);
    VuderazPlatformBuilder& WithRemoteConfig(RemoteConfigOptions options);
    VuderazPlatformBuilder& WithABTest(ABTestOptions options);
    VuderazPlatformBuilder& WithMetagameConnection(MetagameConnectionOptions options);
    VuderazPlatformBuilder& WithWallet(WalletOptions options);
    VuderazPlatformBuilder& WithStore(Store::StoreOptions options);
    // For a game that sells without a store. One that has a store doesn't need them.
    VuderazPlatformBuilder& WithPurchases(PurchasesOptions options);
    VuderazPlatformBuilder& WithClans(ClansOptions options);
    VuderazPlatformBuilder& WithLiveOps(LiveOpsOptions options);
    VuderazPlatformBuilder& WithAudience(AudienceOptions options);

    // How a service joins: it adds itself to the platform, and tells its name.
    using Joining = std::function<void(VuderazPlatform&)>;
    VuderazPlatformBuilder& With(ServicePlace place, Joining join);

    // A service that fails is left out, with a line in the log. Throws std::logic_error while another
    // platform stands, std::invalid_argument for an account that can't be one, and what a service threw that
    // the game can't do without; nothing remains of the attempt then.
    std::unique_ptr<VuderazPlatform> Build();

private:
    void AddCore(VuderazPlatform& platform) const;
    void AddOthers(VuderazPlatform& platform) const;
    void Report(const VuderazPlatform& platform) const;

    VuderazPlatformOptions options;
    PlatformLoggerOptions loggerOptions;
    PlatformNetworkingOptions networkingOptions;
    TelemetryOptions telemetryOptions;
    std::vector<AuthenticationHandler> authenticationHandlers;
    std::map<ServicePlace, Joining> others;
};

}  // namespace Vuderaz::Platform
