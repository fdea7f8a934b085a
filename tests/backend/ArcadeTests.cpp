/*
 * Plays the arcade's side of the game against a test server: tokens to begin with, the bin that
 * fills by winning levels, and the board that the game reports back. The tests look both at the
 * answers and at the stored player, so a total that is only told or only saved would be noticed.
 */
#include "protocol/arcade.pb.h"
#include "protocol/primitives.pb.h"
#include "protocol/reward.pb.h"
#include "protocol/routes/ArcadeRoutes.h"
#include "tests/backend/GameServerTest.h"

namespace Backend {
namespace {

class ArcadeTest : public GameServerTest {
protected:
    // Starts a level and wins it at once, reporting this many candies for the bin. Call
    // game.Start() first, as the tests do.
    protos::Match3FinishResponse WinWith(int blueCandies) {
        game.StartLevel();
        protos::Match3FinishRequest end = TestGame::End(protos::MATCH3_WIN);
        end.mutable_bins()->set_chance_amount(blueCandies);
        return game.Ask(Match3Routes::Finish, end);
    }

    TestGame game{server, "ann"};
};

TEST_F(ArcadeTest, EverybodyHasTokensForTheFirstVisit) {
    // The second start must show the same 20 tokens: they are given once, not at each start.
    for (int i = 0; i < 2; ++i) {
        const protos::StartupResponse told = game.Start();
        EXPECT_EQ(told.player_data().currency().arcade_tokens(), 20);
        EXPECT_EQ(told.player_data().state().bins().chance_size(), 300);
        const protos::ArcadeMinigameEvent& event = told.arcade_minigame();
        EXPECT_NE(event.metadata().find("\"dropRates\":{"), std::string::npos);
        EXPECT_LE(event.start_time().seconds(), told.server_time_utc().seconds());
        EXPECT_GT(event.end_time().seconds(), told.server_time_utc().seconds());
    }
}

TEST_F(ArcadeTest, AFullBinBringsTokens) {
    game.Start();
    EXPECT_FALSE(WinWith(299).has_arcade_response());
    // The bin still holds the 299 from before. With 311 more that makes 610: two bins of 300, and
    // 10 left over. The 20 tokens won join the 20 from the beginning.
    const protos::Match3FinishResponse full = WinWith(311);
    EXPECT_EQ(full.arcade_response().tokens_won(), 20) << "it was full twice";
    EXPECT_EQ(full.arcade_response().new_arcade_tokens(), 40);
    EXPECT_EQ(full.new_bins().chance_amount(), 10);
    EXPECT_EQ(Of("ann").arcadeTokens, 40);

    // Later it holds more.
    Change("ann", [](GamePlayer& player) { player.matchLevel = 60; });
    // The 10 left over and these 290 make 300, which was a full bin before; now the size must be
    // 700.
    EXPECT_EQ(WinWith(290).new_bins().chance_size(), 700);
}

TEST_F(ArcadeTest, RemembersTheTableAndReckonsWithTokensAlone) {
    game.Start();
    protos::SingleInt32 dropped;
    dropped.set_value(5);
    game.Ask(ArcadeRoutes::SpendToken, dropped);
    protos::ArcadeSyncMessage board;
    board.mutable_metadata()->set_value("the table");
    // Both awards are reported alike, but only the tokens may change the stored player: 20 - 5 + 3
    // = 18.
    for (const auto type : {protos::AWARD_ARCADE_TOKENS, protos::AWARD_COINS}) {
        protos::PlayerAward& award = *board.mutable_player_awards()->add_awards();
        award.set_type(type);
        award.set_quantity(3);
    }
    // Read just before the board is sent, so that nothing but the sync can explain a difference.
    const int coins = Of("ann").coins;
    game.Ask(ArcadeRoutes::ServerSync, board);
    const protos::StartupResponse told = game.Start();
    EXPECT_EQ(told.player_data().state().arcade_metadata(), "the table");
    EXPECT_EQ(told.player_data().currency().arcade_tokens(), 18);
    EXPECT_EQ(Of("ann").coins, coins) << "the game pays them itself";

    // Far more than the 18 that are left: the count stops at 0 and doesn't go below.
    dropped.set_value(500);
    game.Ask(ArcadeRoutes::SpendToken, dropped);
    EXPECT_EQ(Of("ann").arcadeTokens, 0);
}

}  // namespace
}  // namespace Backend
