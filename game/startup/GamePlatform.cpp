#include "game/startup/GamePlatform.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <thread>

#include "engine/async/Waits.h"
#include "engine/core/Journal.h"
#include "engine/drive/Drive.h"
#include "engine/frame/Runtime.h"
#include "game/state/AnalyticsHandler.h"
#include "game/state/GlobalManager.h"
#include "localization/time/SafeDateTime.h"
#include "platform/accounts/PlatformAccountManager.h"
#include "platform/accounts/PlatformIdentification.h"
#include "platform/accounts/PlatformPlayer.h"
#include "platform/analytics/JournalAnalytics.h"
#include "platform/core/VuderazPlatformBuilder.h"
#include "platform/core/device/BuildInfo.h"
#include "platform/core/telemetry/PlatformTelemetry.h"

namespace Game {
namespace {

using namespace Vuderaz::Platform;
using Account::AuthenticationStatus;
using Account::PlatformAccountManager;
using std::chrono::seconds;

Engine::Task<bool> TrySigningIn(PlatformAccountManager& accounts) {
    const Engine::Completion<bool> told;
    accounts.CreateOrAuthenticate(
        [told](const PlatformAuthenticationResult& result) { told.TrySet(!result.error); });
    return told.Task();
}

std::unique_ptr<VuderazPlatform> BuildPlatform() {
    const BuildInfo build = BuildInfo::Load();
    VuderazPlatformOptions options{.projectId = "loopride"};
    options.gameVersion = build.appVersion;
    options.gameBuildNumber = build.buildNumber;
    // The player is signed in later, once it's known where.
    options.shouldSkipAuthentication = true;
    return VuderazPlatformBuilder(std::move(options))
        .With(ServicePlace::Analytics,
              [](VuderazPlatform& platform) {
                  platform.Add<Analytics::IAnalytics, Analytics::JournalAnalytics>();
                  platform.Report(PlatformService::Analytics);
              })
        .Build();
}

}  // namespace

GamePlatform::GamePlatform(std::unique_ptr<ServerLauncher> launcher)
    : servers(std::move(launcher)),
      platform(BuildPlatform()) {
    AnalyticsHandler::Instance().Initialize(&platform->Get<Analytics::IAnalytics>());
    const auto remember = [](const PlatformPlayer& player) {
        GlobalManager::Instance().playerId = player.AccountId();
    };
    auto& identification = platform->Get<PlatformIdentification>();
    remember(identification.Player());
    GlobalManager::Instance().sessionNumber = identification.SessionCount();
    identification.PlayerUpdated.Subscribe(remember);
    if (servers) SignIn(end.Token());
}

GamePlatform::~GamePlatform() {
    end.Cancel();
    if (AnalyticsHandler::DoesInstanceExist()) AnalyticsHandler::Instance().Initialize(nullptr);
}

Engine::Task<> GamePlatform::SignIn(Engine::Cancellation ended) {
    const Engine::Task<Engine::Result<LocalServers>> launching = servers->Launch();
    const Engine::Result<LocalServers> found = co_await launching;
    if (!found) {
        Engine::LogWarning("The game goes on without servers: " + Engine::Describe(found.error()));
        co_return;
    }
    UseServers(*found);
    constexpr double measuredPartOfAllGames = 0.1;
    platform->Get<PlatformTelemetry>().UpdateSamplingRate(measuredPartOfAllGames);
    Vuderaz::Services::SafeDateTime::Instance().SetServers({.ntp = {found->time}});

    constexpr seconds longestPause(300);
    for (seconds pause(2);; pause = std::min(2 * pause, longestPause)) {
        const Engine::Task<bool> trying = TrySigningIn(platform->Get<PlatformAccountManager>());
        const bool isSignedIn = co_await trying;
        if (isSignedIn) co_return;
        Engine::Wait wait = Engine::Seconds(static_cast<double>(pause.count()), ended);
        co_await wait;
    }
}

void GamePlatform::AddTo(Engine::Drive& drive) {
    drive.Add("account", [this, &drive](const Engine::Drive::Words&) {
        const auto& accounts = platform->Get<PlatformAccountManager>();
        const auto isSignedIn = [&] { return accounts.Status() == AuthenticationStatus::Authenticated; };
        // Servers take their time, however fast the game runs.
        for (int i = 0; servers && !isSignedIn() && i < 500; ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
            drive.Game().RunFrame();
        }
        return Engine::Json{{"id", platform->Get<PlatformPlayer>().AccountId()}, {"signedIn", isSignedIn()}};
    });
}

}  // namespace Game
