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

// The order in which services join the core. Each finds those before it on the platform.
enum class ServicePlace {
    // Every platform has these, and can't do without them.
    PlayerConsent,
    Identification,
    CloudSave,
    Accounts,
    // These are there when they were asked for.
    Analytics,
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
    Clans,
    Audiences,
};

// Puts a platform together, once at the start of the game:
//
//     VuderazPlatformBuilder builder({"loopride", PlatformEnvironment::Production});
//     builder.WithTelemetry({0.1}).WithDeepLink();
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

    // How another service joins. It adds itself to the platform, or leaves that be when something that it
    // needs isn't there. Each has an operation of its own here, which stands beside the service:
    //
    //     VuderazPlatformBuilder& VuderazPlatformBuilder::WithLeaderboards() {
    //         return With(ServicePlace::Leaderboards, [](VuderazPlatform& platform) {
    //             platform.Add<ILeaderboards, Leaderboards>(platform.Get<IPlatformNetworking>());
    //             platform.Report(PlatformService::Leaderboards);
    //         });
    //     }
    //
    // Those that every platform has are asked for by the constructor.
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
