#pragma once

#include <gtest/gtest.h>

#include <algorithm>

#include "engine/core/Journal.h"
#include "engine/frame/Runtime.h"
#include "game/server/GameInitializer.h"
#include "game/server/ServerReferee.h"
#include "game/startup/ServerParts.h"
#include "game/state/GlobalManager.h"
#include "protocol/authenticate_args.pb.h"
#include "protocol/authenticate_response.pb.h"
#include "protocol/configuration.pb.h"
#include "protocol/currency.pb.h"
#include "protocol/inventory.pb.h"
#include "protocol/match3.pb.h"
#include "protocol/pre_level_power_up.pb.h"
#include "protocol/profile.pb.h"
#include "protocol/routes/AuthenticationRoutes.h"
#include "protocol/routes/ConfigurationRoutes.h"
#include "protocol/routes/CurrencyRoutes.h"
#include "protocol/routes/InventoryRoutes.h"
#include "protocol/routes/Match3Routes.h"
#include "protocol/routes/PreLevelPowerUpRoutes.h"
#include "protocol/routes/ProfileRoutes.h"
#include "protocol/routes/StartupRoutes.h"
#include "protocol/routes/StateRoutes.h"
#include "protocol/startup.pb.h"
#include "tests/support/MockGameServer.h"

namespace Game {

// The game plays with a server inside the test. It answers with `told` at the start, and lets the game do
// whatever it wants.
class ServedGameTest : public testing::Test {
protected:
    ServedGameTest() {
        using namespace Rivoze::Server::Routes;
        Engine::Journal::Instance().Reset();
        Engine::Journal::Instance().SetEcho(false);
        server.MockRoute(AuthenticationRoutes::Authenticate,
                         [](const auto&) { return protos::AuthenticateResponse(); });
        server.MockRoute(StartupRoutes::Start, [this](const auto&) { return told; });
        server.MockRoute(ConfigurationRoutes::GetConfigs,
                         [](const protos::ConfigurationListRequest& request) {
                             protos::ConfigurationList list;
                             for (const std::string& name : request.config_names())
                                 list.add_configs()->set_name(name);
                             return list;
                         });
        server.MockRoute(CurrencyRoutes::SetCurrencies, [this](const protos::Currency& totals) {
            return *told.mutable_player_data()->mutable_currency() = totals;
        });
        server.MockRoute(InventoryRoutes::SetInventory,
                         [](const protos::Inventory& totals) { return totals; });
        server.MockRoute(PreLevelPowerUpRoutes::Set,
                         [](const protos::PreLevelPowerUps& totals) { return totals; });
        server.MockRoute(ProfileRoutes::Update, [](const auto&) { return protos::Profile(); });
        server.MockRoute(Match3Routes::Start, [this](const protos::Match3StartRequest& request) {
            starts.push_back(request);
            SetLevelOpen(true);
            return google::protobuf::Empty();
        });
        server.MockRoute(Match3Routes::Finish, [this](const protos::Match3FinishRequest& request) {
            finishes.push_back(request);
            SetLevelOpen(false);
            if (request.status() == protos::MATCH3_WIN) CountWin();
            return protos::Match3FinishResponse();
        });
        told.mutable_player_data()->mutable_state()->set_match_level(1);
        ServerWrapper::Instance().ConnectThrough(server.connection,
                                                 std::make_shared<Vuderaz::Platform::PlatformIdentity>());
        Referee::Appoint(std::make_unique<ServerReferee>());
        TakePartsFromServer();
    }

    void Begin() {
        start.StayConnected();
        Settle();
    }
    void Settle() {
        for (int i = 0; i < 30; ++i) runtime.RunFrame();
    }
    // The connection has held for a while, and breaks.
    void HangUp() {
        runtime.clock.Sleep(std::chrono::minutes(1));
        server.HangUp();
    }
    void CountWin() {
        auto& state = *told.mutable_player_data()->mutable_state();
        state.set_match_level(state.match_level() + 1);
    }
    void SetLevelOpen(bool isOpen) {
        told.mutable_player_data()->mutable_match3()->set_status(isOpen ? protos::MATCH3_STATE_PLAYING
                                                                        : protos::MATCH3_STATE_INITIAL);
    }
    std::ptrdiff_t Count(std::string_view route) const {
        return std::ranges::count(server.asked, "metagame." + std::string(route));
    }

    Engine::Runtime runtime{{Engine::Clock::Source::Hand, {LOOPRIDE_SOURCE "/content"}}};
    MockGameServer server;
    PlayerData& player = GlobalManager::Instance().playerData;
    GameInitializer& start = GameInitializer::Instance();

    protos::StartupResponse told;
    std::vector<protos::Match3StartRequest> starts;
    std::vector<protos::Match3FinishRequest> finishes;
};

// Plays levels with it.
struct ServedLevelTest : ServedGameTest {
    Referee& referee = Referee::Instance();
    const LevelResult win{
        .isWon = true, .bet = 2, .pieces = {40, 35, 15, 0}, .firedPowerUps = {.rockets = 4}};

    void StartLevel() {
        referee.StartLevel(2);
        Settle();
    }
};

}  // namespace Game
