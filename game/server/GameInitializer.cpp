#include "game/server/GameInitializer.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/async/Waits.h"
#include "engine/core/Clock.h"
#include "engine/core/DeviceLocale.h"
#include "engine/core/EnumNames.h"
#include "engine/core/Format.h"
#include "engine/core/Journal.h"
#include "engine/frame/AppState.h"
#include "game/server/BinsForServer.h"
#include "game/server/ServerWrapper.h"
#include "game/state/AnalyticsHandler.h"
#include "game/state/GainBook.h"
#include "game/state/ThisPlayer.h"
#include "platform/core/networking/ConnectionManager.h"
#include "protocol/Timestamps.h"
#include "protocol/configuration.pb.h"
#include "protocol/routes/ConfigurationRoutes.h"
#include "protocol/routes/StartupRoutes.h"
#include "protocol/startup.pb.h"

namespace Game {

using Rivoze::Server::Routes::ConfigurationRoutes;
using Rivoze::Server::Routes::StartupRoutes;
using Vuderaz::Platform::ConnectionManager;

namespace {

// The same at any time, unless somebody turns the clock.
Engine::DateTime BeginOfRun() {
    const Engine::Clock& clock = Engine::Clock::Current();
    return clock.UtcNow() - std::chrono::floor<Engine::TimeSpan>(clock.Stopwatch());
}

}  // namespace

Engine::Task<> GameInitializer::StayConnected() {
    ServerWrapper& server = ServerWrapper::Instance();
    server.disconnected.Subscribe(Engine::Handle(*this), [this] {
        if (lost) lost->TrySet();
    });
    Engine::AppState::Current().focusChanged.Subscribe(Engine::Handle(*this), [this](bool hasFocus) {
        // Else all is asked for anew in a moment.
        if (hasFocus && !IsClockTurned()) returned();
    });
    while (true) {
        if (askForConsent) {
            co_await askForConsent();
        }
        server.SetStatus(ServerStatus::Connecting);
        UpdateLoadingProgress(Loading::PlayerConsent);
        const auto begunAt = Engine::Clock::Current().Scaled();
        const Engine::Cancellation leaves = ThisPlayer::Leaves();
        Engine::Result<> begun;
        try {
            begun = co_await Begin();
        } catch (const Engine::OperationCancelled&) {
            if (!leaves.IsRequested()) throw;
            // No connection was lost: another player begins.
            continue;
        }
        if (begun) {
            server.SetStatus(ServerStatus::Connected);
            WatchDevice(*lost);
            const auto since = Engine::Clock::Current().Stopwatch();
            co_await lost->Task();
            // One that breaks as soon as it is used is no better than none. Whoever turns the clock, hour by
            // hour, breaks none.
            if (IsClockTurned() || Engine::Clock::Current().Stopwatch() - since >= std::chrono::minutes(1))
                losses = 0;
        } else {
            Engine::LogWarning("The game server can't be used: " + Engine::Describe(begun.error()));
        }
        loadingProgress = 0;
        const bool isServersWish = server.Status() == ServerStatus::ErrInMaintenance ||
                                   server.Status() == ServerStatus::ErrRequireForceUpdate;
        // The player isn't bothered with the first losses in a row, unless they watch the game load
        // meanwhile.
        constexpr std::chrono::seconds patience{5};
        const bool hasWaited = !begun && Engine::Clock::Current().Scaled() - begunAt > patience;
        const int silentLosses = !isFirstStart ? 3 : hasWaited ? 0 : 1;
        if (!isServersWish)
            server.SetStatus(++losses > silentLosses ? ServerStatus::ErrConnectionLost
                                                     : ServerStatus::Disconnected);
        if (server.Status() != ServerStatus::Disconnected) {
            co_await wanted.emplace().Task();
            wanted.reset();
        } else {
            // Longer each time: the server may be starting again.
            co_await Engine::Seconds(begun ? losses - 1 : losses);
        }
        co_await Part();
    }
}

void GameInitializer::PlayAlone() {
    if (haveMet.Get()) {
        GainBook().KeepForServer();
        BinsForServer::LeaveFullBins();
    }
    haveMet.Set(false);
    loadingProgress = 1;
}

void GameInitializer::UpdateLoadingProgress(Loading done) {
    constexpr auto last = Loading::MetagameConfiguration;
    Engine::Breadcrumb(Engine::Format("LOADING ... {0}", Engine::NameOf(done)));
    // Who asks again later doesn't begin anew.
    loadingProgress = std::max(loadingProgress,
                               static_cast<float>(static_cast<int>(done) + 1) / (static_cast<int>(last) + 1));
}

void GameInitializer::ForgetPlayer() {
    if (!ServerWrapper::Instance().HasServer()) return;
    isFirstStart = true;
    losses = 0;
    loadingProgress = 0;
    if (wanted) {
        wanted->TrySet();
    } else if (lost) {
        lost->TrySet();
    }
}

void GameInitializer::TryAgain() {
    if (wanted) {
        wanted->TrySet();
        return;
    }
    losses = 0;
    ServerWrapper::Instance().SetStatus(ServerStatus::Disconnected);
    ServerWrapper::Instance().StartOver();
}

Engine::Task<> GameInitializer::Part() {
    ServerWrapper& server = ServerWrapper::Instance();
    if (!server.connection->IsConnected()) co_return;
    const Engine::Task<> losing = lost.emplace().Task();
    server.StartOver();
    co_await losing;
}

Engine::Task<Engine::Result<>> GameInitializer::Begin() {
    if (!ConnectionManager::IsNetworkReachable())
        co_return Engine::MakeError("Device is not connected to the internet");
    if (wakeServers) {
        co_await wakeServers();
    }
    ServerWrapper& server = ServerWrapper::Instance();
    if (const Engine::Result<> connected = co_await server.connection->Connect(); !connected)
        co_return connected;
    lost.emplace();
    hasHandedOver = false;
    AnalyticsHandler::Instance().SendFirstFTUEAnalytic("PlayerFirstConnectionToMetagame");
    if (const Engine::Result<> known = co_await ServerWrapper::Authenticate(); !known) co_return known;
    AnalyticsHandler::Instance().SendFirstFTUEAnalytic("PlayerFirstConnectionToAuth");
    // What was built comes before all that the server is asked or told now.
    co_await server.SendQueued();
    server.isOpen = server.connection->IsConnected();
    UpdateLoadingProgress(Loading::PlayerConnected);
    introduced();
    if (const Engine::Result<> answered = co_await GetUnifiedPlayerData(); !answered) co_return answered;
    co_return co_await Configure();
}

Engine::Task<Engine::Result<>> GameInitializer::GetUnifiedPlayerData() {
    protos::StartupRequest who;
    who.mutable_user_geolocation()->set_country(Engine::DeviceLocale::Current().country);
    const auto answer = co_await ServerWrapper::Ask(StartupRoutes::Start, std::move(who));
    if (!answer) co_return answer.error();
    if (answer->has_server_time_utc())
        aheadOfServer = Engine::Clock::Current().UtcNow() - Protocol::ToDateTime(answer->server_time_utc());
    ServerWrapper::Instance().isReplaced = false;
    if (handOver && !std::exchange(hasHandedOver, true)) {
        const Engine::Result<bool> hasChanged = co_await handOver(*answer);
        if (!hasChanged) co_return hasChanged.error();
        haveMet.Set(true);
        if (*hasChanged) {
            co_return co_await GetUnifiedPlayerData();
        }
    }
    runBegunAt = BeginOfRun();
    // Whoever hears the rest asks it which gains are counted.
    GainBook().Hear(answer->player_data().currency());
    started(*answer);
    UpdateLoadingProgress(Loading::PlayerState);
    haveMet.Set(true);
    isFirstStart = false;
    co_return Engine::Result<>();
}

Engine::DateTime GameInitializer::ByOwnClock(const google::protobuf::Timestamp& serverTime) const {
    return ByOwnClock(Protocol::ToDateTime(serverTime));
}

Engine::Task<> GameInitializer::WatchDevice(Engine::Completion<> line) const {
    while (!line.IsDone() && ConnectionManager::IsNetworkReachable() && !IsClockTurned())
        co_await Engine::NextFrame();
    line.TrySet();
}

bool GameInitializer::IsClockTurned() const {
    return runBegunAt && std::chrono::abs(BeginOfRun() - *runBegunAt) > std::chrono::minutes(1);
}

void GameInitializer::WhenConfigured(std::string name, std::function<void(const Engine::Json&)> take) {
    const auto read = [take = std::move(take)](const std::string& document) {
        take(Engine::ParseJson(document).at("data").at("config"));
    };
    for (const auto& reader : readers) {
        if (reader->name != name) continue;
        reader->take.Subscribe(read);
        return;
    }
    readers.push_back(std::make_unique<Reader>());
    readers.back()->name = std::move(name);
    readers.back()->take.Subscribe(read);
}

Engine::Task<Engine::Result<>> GameInitializer::Configure() {
    protos::ConfigurationListRequest request;
    for (const auto& reader : readers) request.add_config_names(reader->name);
    const auto answer = co_await ServerWrapper::Ask(ConfigurationRoutes::GetConfigs, request);
    if (!answer) co_return answer.error();
    // They come in the order in which they were asked for.
    const auto count = std::min(readers.size(), static_cast<std::size_t>(answer->configs_size()));
    for (std::size_t i = 0; i < count; ++i)
        readers[i]->take(Protocol::ToJson(answer->configs(static_cast<int>(i)), Protocol::Defaults::Written));
    UpdateLoadingProgress(Loading::MetagameConfiguration);
    co_return Engine::Result<>();
}

}  // namespace Game
