#include "game/platform/PlatformServices.h"

#include "engine/storage/PreferenceStore.h"
#include "game/state/GlobalManager.h"
#include "game/store/ContentGiver.h"
#include "platform/analytics/AnalyticsOptions.h"
#include "platform/core/VuderazPlatformBuilder.h"
#include "platform/core/device/BuildInfo.h"
#include "platform/notifications/NotificationCenterOptions.h"
#include "platform/tools/ServiceCommands.h"

namespace Game {

using namespace Vuderaz::Platform;

std::unique_ptr<VuderazPlatform> BuildPlatform(const GameEnvironment& environment) {
    const BuildInfo build = BuildInfo::Load();
    VuderazPlatformOptions options{.projectId = "loopride", .environment = environment.platformEnvironment};
    options.gameVersion = build.appVersion;
    options.gameBuildNumber = build.buildNumber;
    // The player is signed in later, once it's known where.
    options.shouldSkipAuthentication = true;
    MetagameConnectionOptions server = environment.Connection();
    server.isOverheard = GlobalManager::Instance().isDeveloperRun;
    auto logging = PlatformLoggerOptions::DefaultOptions(options.environment);
    logging.remoteLoggerOptions.isEnabled =
        Engine::PreferenceStore::Current().Get("Device.UploadLogs", 0) != 0;
    VuderazPlatformBuilder builder(std::move(options));
    builder.WithLoggerOptions(std::move(logging));
    builder
        .WithAnalytics(
            {.vireoAppId = "android-loopride", .isDebugBuild = GlobalManager::Instance().isDeveloperRun})
        .WithSingular()
        .WithNotificationCenter({.pushId = environment.pushId,
                                 .channelData = {{"general", "General", "General game notifications"},
                                                 {"retention", "Reminders", "What waits in your park"}}})
        .WithAdjust()
        .WithDeepLink()
        .WithMetagameConnection(std::move(server))
        .WithStore(
            {.contentGiver = std::make_shared<ContentGiver>(), .charger = std::make_shared<Charger>()});
    if (GlobalManager::Instance().isDeveloperRun) AddServicesToTry(builder);
    return builder.Build();
}

}  // namespace Game
