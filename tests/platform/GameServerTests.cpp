/*
 * Plays the platform's connection against a running game server, and once through a mock that
 * passes on what it doesn't play. Enter takes the connection through the steps that the other
 * requests rely on: connecting, signing in, sending what was queued and asking for the starting
 * state. The tests then look at the state the server reports, at the files of configurations and
 * at the journal. The fixture's connection belongs to the platform inside run, so they all speak
 * over the same one.
 */
#include "platform/metagame/MetagameConnection.h"
#include "platform/metagame/MetagameConnectionOptions.h"
#include "platform/metagame/hooks/MetagameConfiguration.h"
#include "protocol/authenticate_args.pb.h"
#include "protocol/authenticate_response.pb.h"
#include "protocol/match3.pb.h"
#include "protocol/routes/AuthenticationRoutes.h"
#include "protocol/routes/Match3Routes.h"
#include "protocol/routes/StartupRoutes.h"
#include "protocol/routes/StateRoutes.h"
#include "protocol/startup.pb.h"
#include "protocol/state.pb.h"
#include "tests/platform/Play.h"
#include "tests/support/MockGameServer.h"

namespace Vuderaz::Platform {
namespace {

using namespace Rivoze::Server::Routes;

// The platform's connection and the game's own server.
class GameServerTest : public testing::Test {
protected:
    // The order matters: the player must be known before requests count for anybody, and the
    // queued ones go out before Start, so that its answer already contains what they changed. It
    // may be called again on the same connection after a break, as the test with the killed server
    // does.
    protos::StartupResponse Enter() {
        EXPECT_TRUE(run.Await(connection.Connect()));
        protos::AuthenticateArgs who;
        who.set_id(run.PlayerId());
        who.set_security_token(run.platform->Get<PlatformPlayer>().AuthenticationToken());
        who.set_additional_args(R"({"TenantID":"loopride:production"})");
        EXPECT_TRUE(run.Await(connection.Request(AuthenticationRoutes::Authenticate, who)));
        const Engine::Task<> resuming = connection.queued.ResumeRequests();
        run.RunUntil([&] { return resuming.IsDone(); });
        const auto answer = run.Await(connection.Request(StartupRoutes::Start, {}));
        EXPECT_TRUE(answer) << Engine::Describe(answer.error());
        return *answer;
    }

    // Declared before run, which keeps its files in it, so it is also destroyed after it.
    TestFolder folder;
    // Overhearing puts the traffic into the journal, where the first test searches for it.
    Play run{folder.path, "ann",
             [](VuderazPlatformBuilder& builder) { builder.WithMetagameConnection({.isOverheard = true}); }};
    MetagameConnection& connection = run.platform->Get<MetagameConnection>();
};

TEST_F(GameServerTest, APlayerGetsInAndWhatWasBuiltOfflineCounts) {
    Engine::Journal::Instance().Reset();
    // Nothing is connected yet, so this waits in the queue until Enter resumes it; the level 1
    // below shows that it reached the server before Start was answered.
    const auto building = connection.QueueRequest(StateRoutes::UpgradeSectionItem, {});
    const protos::StartupResponse answer = Enter();
    EXPECT_TRUE(building.IsDone());
    EXPECT_EQ(answer.player_data().profile().player_id(), run.PlayerId());
    EXPECT_EQ(answer.player_data().state().park_state().buildings(0).level(), 1);

    std::string overheard;
    for (const auto& entry : Engine::Journal::Instance().TakeNew()) overheard += entry.text + '\n';
    EXPECT_NE(overheard.find("metagame.startup.start"), overheard.npos);
    // What is overheard shows the route, but the token sent on signing in must not stand in it.
    EXPECT_EQ(overheard.find(run.platform->Get<PlatformPlayer>().AuthenticationToken()), overheard.npos);
}

struct General {
    int rateUsCoolOffLevels = 0;
    static auto Fields() { return Engine::Members<&General::rateUsCoolOffLevels>(); }
};

TEST_F(GameServerTest, OnlyConfigurationsThatChangedAreSent) {
    Enter();
    const auto hooks = std::make_shared<HookPool>(HookSerializer::Kind::JSON);
    // Tells three cases apart: 0 if the hook wasn't called, -1 if it was called without a
    // configuration, and otherwise the server's value.
    int told = 0;
    hooks->AddHook(
        [&](const std::optional<General>& general) { told = general ? general->rateUsCoolOffLevels : -1; });
    MetagameConfiguration configuration(connection, run.platform->Identity(), folder.path / "configs", hooks,
                                        {});
    configuration.Register<General>("GeneralConfig");
    EXPECT_EQ(run.Await(configuration.GetConfigs()).scopes.size(), 1);
    EXPECT_EQ(told, 60);
    // The one that is here is as new, whatever the time of its file.
    const auto written = std::filesystem::last_write_time(folder.path / "configs/GeneralConfig.json");
    // Of the three names one is good. The path that leads out of the folder and the unknown name
    // each bring an error of their own, without spoiling the answer for the first.
    const auto again = run.Await(configuration.GetScopes({"GeneralConfig", "../secret", "Nothing"}, {}));
    EXPECT_EQ(again.scopes.size(), 1);
    EXPECT_EQ(again.errors.size(), 2);
    // An unchanged time shows that the file wasn't written again.
    EXPECT_EQ(std::filesystem::last_write_time(folder.path / "configs/GeneralConfig.json"), written);

    // Names may lead into folders, and what has come stays at hand.
    EXPECT_EQ(run.Await(configuration.GetScopes({"league/LeagueInfo"}, {})).scopes.size(), 1);
    connection.Disconnect();
    // Without a connection asking fails, but the cache below still answers.
    EXPECT_EQ(run.Await(configuration.GetScopes({"GeneralConfig"}, {})).errors.size(), 1);
    EXPECT_EQ((*configuration.GetCachedConfig<General>("GeneralConfig"))->rateUsCoolOffLevels, 60);
    EXPECT_TRUE(*configuration.GetCachedConfig<Engine::Json>("league/LeagueInfo"));
    // This path would lead back to a file that exists, and yet nothing is found. The result itself
    // is good and only the value in it is missing, whereas in the next line the result is an
    // error, because the configuration can't be read as text.
    EXPECT_FALSE(*configuration.GetCachedConfig<Engine::Json>("../configs/GeneralConfig"));
    EXPECT_FALSE(configuration.GetCachedConfig<std::string>("GeneralConfig")) << "it is no text";
}

TEST_F(GameServerTest, AGameComesBackToAServerThatWasKilled) {
    Enter();
    protos::Match3StartRequest start;
    start.set_is_paid(true);  // so that nothing is taken back
    const auto begun = run.Await(connection.Request(Match3Routes::Start, start));
    EXPECT_TRUE(begun);
    // Time isn't moved on between asking and the change of servers, so the answer is still
    // outstanding. The request must end all the same and not wait for ever.
    const auto lost = connection.Request(Match3Routes::BuyMoreMoves, {});
    run.local = *run.Await(run.servers.Launch());
    run.RunUntil([&] { return !connection.IsConnected(); });
    EXPECT_TRUE(lost.IsDone());
    UseServers(run.local);
    // The game begun before the break is still being played, so the new server has found its
    // state.
    EXPECT_EQ(Enter().player_data().match3().status(), protos::MATCH3_STATE_PLAYING);
}

// On this machine nobody else listens.
TEST_F(GameServerTest, ServersHereAreAlsoSpokenToWithoutTls) {
    // Has to be set before Enter, which opens the connection.
    connection.Server().isPlain = true;
    EXPECT_EQ(Enter().player_data().profile().player_id(), run.PlayerId());
}

TEST_F(GameServerTest, WhatATestDoesntPlayARealServerAnswers) {
    Enter();
    MockGameServer mock;
    mock.fallback = &connection;
    mock.MockRoute(Match3Routes::Start, [](const auto&) { return google::protobuf::Empty(); });
    EXPECT_TRUE(run.Await(mock.connection.Connect()));
    EXPECT_TRUE(run.Await(mock.connection.Request(Match3Routes::Start, {})));
    // The mock answered Start by itself, so the real server knows of no game and its state is
    // still the initial one.
    EXPECT_EQ(run.Await(mock.connection.Request(StartupRoutes::Start, {}))->player_data().match3().status(),
              protos::MATCH3_STATE_INITIAL);
    // This route isn't mocked. The real server refuses it, as no game was begun there, and its
    // error comes through the mock with the code intact.
    const auto refused = run.Await(mock.connection.Request(Match3Routes::Finish, {}));
    EXPECT_EQ(Engine::ErrorAs<MetagameServerError>(refused.error())->Code(), "NUR-400");
}

}  // namespace
}  // namespace Vuderaz::Platform
