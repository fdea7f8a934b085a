/*
 * Gives a running server its text orders through Obey, then checks what a connected TestGame hears
 * or what the server keeps of the player. Some orders spoil the answer to a request, others push
 * visits, choose who is met or let time pass. The tests let a game Start first, and messages it
 * didn't ask for gather in its said list.
 */
#include "backend/game/Orders.h"

#include "protocol/attack.pb.h"
#include "protocol/news.pb.h"
#include "protocol/routes/AttackRoutes.h"
#include "protocol/routes/NewsRoutes.h"
#include "tests/backend/GameServerTest.h"

namespace Backend {
namespace {

// What the game hears to a win, and whether the server has taken note of it.
TEST_F(GameServerTest, ThingsGoWrongOnDemand) {
    // To the game cut and lose sound the same, and the level tells them apart: after cut the win
    // counts though its answer is gone, after lose it doesn't count.
    const struct {
        const char* order;
        const char* heard;
        const char* error;
        bool isWon;
    } cases[] = {{"drop match3.finish", "", "", true},
                 {"cut match3.finish", "cut", "", true},
                 {"lose match3.finish", "cut", "", false},
                 {"refuse match3.finish", "error", "NUR-400", false},
                 {"fail match3.finish", "error", "NUR-500", false},
                 {"forbid match3.finish", "error", "error: unauthorized", false},
                 {"maintenance", "error", "error: servers under maintenance", false},
                 {"upgrade", "error", "error: upgrade required", false},
                 {"slow 2.5", "pause", "", true}};
    for (const auto& [order, heard, error, isWon] : cases) {
        TestGame ann(server, "ann");
        ann.Start();
        ann.Tell(5000, 0);
        ann.StartLevel();
        // Ann is the same player in every row, so her level keeps the wins of earlier rows.
        // Measured from here, each row counts just its own.
        const int level = Of("ann").matchLevel;
        EXPECT_EQ(Obey(server, order), R"({"ok":true})");
        const TestGame::Said said =
            ann.Send("match3.finish", Protocol::Encode(TestGame::End(protos::MATCH3_WIN)));
        EXPECT_EQ(said.what, heard) << order;
        EXPECT_NE(said.body.find(error), std::string::npos) << order;
        EXPECT_EQ(Of("ann").matchLevel, level + (isWon ? 1 : 0)) << order;
        // These three orders last until they are ended. Ending them all after each row keeps them
        // out of the next row's Start.
        for (const char* end : {"maintenance off", "upgrade off", "slow 0"}) Obey(server, end);
        ann.Tell(5000, 0);
    }
    for (const char* nonsense :
         {"drop", "drop match3", "slow", "slow down", "wait", "meet", "push", "push attack"})
        EXPECT_NE(Obey(server, nonsense).find("error"), std::string::npos) << nonsense;
    EXPECT_NE(Obey(server, "").find("drop ROUTE"), std::string::npos);
}

TEST_F(GameServerTest, DevelopersSendVisitorsAndKickPlayers) {
    TestGame ann(server, "ann");
    ann.Start();
    Change("ann", [](GamePlayer& player) {
        player.matchLevel = 30;
        player.buildings[0].level = 1;
    });
    ann.Tell(5000, 9000);
    for (const char* push : {"attack", "raid", "dailyTasks"}) {
        EXPECT_EQ(Obey(server, std::string("push ") + push), R"({"ok":true})");
        ASSERT_EQ(ann.said.size(), 1U);
        EXPECT_TRUE(ann.said[0].what.starts_with(std::string("hooks.") + push));
        // Without this the count of 1 above would include the message of the push before.
        ann.said.clear();
        ann.Ask(NewsRoutes::Ack);
    }
    Obey(server, "kick");
    EXPECT_EQ(ann.said.back().what, "kick");
}

TEST_F(GameServerTest, DevelopersBringPlayersTogetherAndLetTimePass) {
    for (const char* id : {"ann", "ben"}) {
        // This game lives for one statement, long enough for the server to know the player, whom
        // Change can then edit. Ben stays offline from here on and can still be met.
        TestGame(server, id).Start();
        Change(id, [](GamePlayer& player) {
            player.matchLevel = 30;
            player.buildings[0].level = 1;
        });
    }
    TestGame ann(server, "ann");
    ann.Start();
    const auto isPlayer = [&] {
        return ann.Ask(AttackRoutes::GetRandomProfile).attackee().public_profile().player_id() == "ben";
    };
    Obey(server, "meet players");
    // Opponents are drawn at random, so a single try could pass by luck.
    for (int i = 0; i < 20; ++i) EXPECT_TRUE(isPlayer());
    Obey(server, "meet bots");
    for (int i = 0; i < 20; ++i) EXPECT_FALSE(isPlayer());
    Obey(server, "hangup");
    ASSERT_EQ(ann.said.size(), 1U);
    EXPECT_EQ(ann.said[0].what, "cut");
    Obey(server, "wait 1000");
    EXPECT_GT(TestGame(server, "ann").Start().player_data().non_ack_news().entries_size(), 0);
}

}  // namespace
}  // namespace Backend
