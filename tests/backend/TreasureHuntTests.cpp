/*
 * Plays the treasure hunt on a game server as one player does: winning levels, asking for the hunt
 * and claiming what was reached. The fixture begins the event while it is built, so a test starts
 * inside a running hunt and moves on by more wins, by another event or by the clock. All steps
 * change the same server, so their order counts.
 */
#include "backend/game/Orders.h"
#include "protocol/primitives.pb.h"
#include "protocol/reward.pb.h"
#include "protocol/routes/TreasureHuntRoutes.h"
#include "protocol/treasure_hunt.pb.h"
#include "tests/backend/GameServerTest.h"

namespace Backend {
namespace {

struct TreasureHuntTest : GameServerTest {
    TreasureHuntTest() {
        ann.Start();
        Change("ann", [](GamePlayer& player) { player.matchLevel = 47; });
        LetBegin("treasure-hunt");
    }

    // ASSERT_EQ needs a function that returns void, so the constructor can't assert this itself. A
    // failure leaves only this function.
    void LetBegin(const std::string& event) { ASSERT_EQ(Obey(server, "event " + event), R"({"ok":true})"); }
    protos::TreasureHunt Get() { return ann.Ask(TreasureHuntRoutes::Get); }
    protos::TreasureHuntCollectResponse Claim() { return ann.Ask(TreasureHuntRoutes::Claim); }
    void Win(int levels) {
        for (int level = 0; level < levels; ++level) {
            ann.StartLevel();
            ann.Win();
        }
    }

    TestGame ann{server, "ann"};
};

TEST_F(TreasureHuntTest, EachIslandPaysOnceAndAsMuchAsItPromised) {
    EXPECT_TRUE(Claim().rewards().empty());
    const protos::TreasureHunt hunt = Get();
    ASSERT_EQ(hunt.details().rewarding_milestones_size(), 5);
    EXPECT_EQ(hunt.player_data().total_score(), 0);
    EXPECT_TRUE(hunt.player_data().is_claimed()) << "there is nothing to claim";
    Win(4);
    EXPECT_TRUE(Claim().rewards().empty());
    Win(1);
    // The flag says whether something waits: true at the start, false from the fifth win, true
    // again once paid.
    EXPECT_FALSE(Get().player_data().is_claimed());

    const int before = Of("ann").coins;
    const protos::TreasureHuntCollectResponse paid = Claim();
    ASSERT_EQ(paid.rewards_size(), 1);
    const protos::PlayerAward& chest = hunt.details().rewarding_milestones(0).reward();
    // Messages have no == of their own, so their encoded forms are compared.
    EXPECT_EQ(Protocol::Encode(paid.rewards(0)), Protocol::Encode(chest));
    EXPECT_EQ(Of("ann").coins, before + chest.chest_data().content(0).quantity());
    EXPECT_TRUE(paid.treasure_hunt().player_data().is_claimed());
    EXPECT_TRUE(Claim().rewards().empty());
    // Several at once.
    Win(25);
    // These are 30 wins in all. They reach two more islands, and one claim pays both.
    EXPECT_EQ(Claim().rewards_size(), 2);
}

TEST_F(TreasureHuntTest, WhatWasReachedIsClaimedBeforeTheNextHuntBegins) {
    Get();
    Win(5);
    LetBegin("meter-fill");
    Win(5);
    EXPECT_EQ(Get().player_data().total_score(), 100) << "nothing counts after the end";
    EXPECT_EQ(Claim().rewards_size(), 1);
    LetBegin("treasure-hunt");
    EXPECT_EQ(Get().player_data().total_score(), 0);

    // The game comes back only then.
    Win(5);
    // The same event begins anew while an island is unpaid. The old hunt stays until that claim,
    // and only then is the score 0.
    LetBegin("treasure-hunt");
    EXPECT_FALSE(Get().player_data().is_claimed());
    EXPECT_EQ(Claim().rewards_size(), 1);
    EXPECT_EQ(Get().player_data().total_score(), 0);
}

TEST_F(TreasureHuntTest, OthersSailAlongAndNeverBack) {
    const protos::TreasureHunt first = Get();
    ASSERT_EQ(first.player_data().participantplayers_size(), 2);
    clock.Sleep(std::chrono::hours(40));
    const protos::TreasureHunt later = Get();
    // Players are compared by place, so both answers have to list them in the same order.
    for (int i = 0; i < 2; ++i) {
        const auto &before = first.player_data().participantplayers(i),
                   &now = later.player_data().participantplayers(i);
        EXPECT_EQ(now.profile().player_id(), before.profile().player_id());
        EXPECT_GE(now.score(), before.score());
    }
    EXPECT_GT(later.player_data().participantplayers(1).score(), 0);
}

}  // namespace
}  // namespace Backend
