/*
 * Checks the drop zone, an event that counts levels won in a row and offers five prizes on the
 * way. The fixture begins the event before ann starts, and Play runs one whole level and returns
 * the answer to its end, which carries the streak while she takes part. Further events are begun
 * by command to see what survives the end of one and what a new one resets.
 */
#include "backend/game/Orders.h"
#include "protocol/drop_zone.pb.h"
#include "protocol/primitives.pb.h"
#include "protocol/routes/DropZoneRoutes.h"
#include "tests/backend/GameServerTest.h"

namespace Backend {
namespace {

struct DropZoneTest : GameServerTest {
    DropZoneTest() {
        LetBegin("drop-zone");
        ann.Start();
        Change("ann", [](GamePlayer& player) { player.matchLevel = 35; });
    }

    void LetBegin(const std::string& event) { ASSERT_EQ(Obey(server, "event " + event), R"({"ok":true})"); }
    protos::Match3FinishResponse Play(protos::Match3Result result = protos::MATCH3_WIN) {
        ann.StartLevel();
        return ann.Ask(Match3Routes::Finish, TestGame::End(result));
    }

    TestGame ann{server, "ann"};
};

TEST_F(DropZoneTest, ItCountsTheLevelsWonInARow) {
    // The event is running, but ann hasn't asked for it yet. She takes part from GetEvent on, so
    // this win isn't counted.
    EXPECT_FALSE(Play().has_drop_zone_data()) << "nobody enters in the middle of a level";
    const protos::DropZoneEvent event = ann.Ask(DropZoneRoutes::GetEvent);
    ASSERT_EQ(event.rewarding_milestones_size(), 5);
    EXPECT_GT(event.end_time().seconds(), clock.UtcNow().UnixSeconds());
    EXPECT_EQ(Play().drop_zone_data().streak(), 1);
    EXPECT_EQ(Play().drop_zone_data().streak(), 2);
    protos::Match3FinishRequest old = TestGame::End(protos::MATCH3_WIN);
    // A win handed over from before leaves the streak at 2, neither raising nor breaking it.
    old.set_is_handed_over(true);
    ann.StartLevel();
    EXPECT_EQ(ann.Ask(Match3Routes::Finish, old).drop_zone_data().streak(), 2) << "it was won before";
    EXPECT_EQ(Play(protos::MATCH3_LOSE).drop_zone_data().streak(), 0);
    Play();
    const protos::StartupResponse start = ann.Start();
    EXPECT_EQ(start.player_data().drop_zone().streak(), 1);
    EXPECT_EQ(ann.Ask(DropZoneRoutes::Get).streak(), 1);
    protos::SingleInt32 streak;
    streak.set_value(3);
    EXPECT_EQ(ann.Ask(DropZoneRoutes::SetStreak, streak).streak(), 3);
    EXPECT_EQ(Play().drop_zone_data().streak(), 4);
    EXPECT_EQ(start.drop_zone_event().id(), event.id());

    // Beginning another event ends the drop zone. Startup still reports the last streak, but new
    // wins carry no data.
    LetBegin("treasure-hunt");
    EXPECT_EQ(ann.Start().player_data().drop_zone().streak(), 4) << "the answer to the last win may be lost";
    EXPECT_FALSE(Play().has_drop_zone_data()) << "it has ended";
    EXPECT_EQ(ann.Start().drop_zone_event().rewarding_milestones_size(), 0);
    LetBegin("drop-zone");
    EXPECT_NE(ann.Start().drop_zone_event().id(), event.id());
    EXPECT_EQ(Play().drop_zone_data().streak(), 1) << "another one begins at 0";
    LetBegin("drop-zone");
    EXPECT_EQ(ann.Start().player_data().drop_zone().streak(), 1)
        << "the game comes back only during the next";
    // Startup still shows the 1 from the zone before. Only after she has asked for the new event
    // does her streak stand at 0.
    ann.Ask(DropZoneRoutes::GetEvent);
    EXPECT_EQ(ann.Ask(DropZoneRoutes::Get).streak(), 0);
}

TEST_F(DropZoneTest, TheLastCrateIsTheEnd) {
    ann.Ask(DropZoneRoutes::GetEvent);
    // The twelfth win reaches the last prize. Startup repeats the 12, but the next level no longer
    // belongs to the event and its milestones are gone, though no other event has begun.
    for (int wins = 1; wins <= 12; ++wins) EXPECT_EQ(Play().drop_zone_data().streak(), wins);
    // The answer may have been lost.
    EXPECT_EQ(ann.Start().player_data().drop_zone().streak(), 12);
    EXPECT_FALSE(Play().has_drop_zone_data());
    EXPECT_EQ(ann.Start().drop_zone_event().rewarding_milestones_size(), 0);
}

TEST_F(DropZoneTest, PrizesGrowWithThePlayerAndStayAsTheyWereShown) {
    const auto coins = [this] {
        // The fifth and last milestone stands for all of them.
        return ann.Ask(DropZoneRoutes::GetEvent).rewarding_milestones(4).reward().quantity();
    };
    Change("ann", [](GamePlayer& player) { player.coinsOfAWin = 2057; });
    // 6000 * 2057 / 1000 is 12342, which becomes 12000 in two digits. The rise to 9000 doesn't
    // change a prize already shown. It counts from the next zone on: 6 * 9000 is 54000.
    EXPECT_EQ(coins(), 12000) << "6000 for somebody whom a win brings 1000, in two digits";
    Change("ann", [](GamePlayer& player) { player.coinsOfAWin = 9000; });
    EXPECT_EQ(coins(), 12000);
    LetBegin("drop-zone");
    EXPECT_EQ(coins(), 54000);

    const int before = Of("ann").coinsOfAWin;
    Play();
    // This win brought less than 9000, so the value moves down towards it.
    EXPECT_LT(Of("ann").coinsOfAWin, before) << "they follow what levels bring";
}

TEST_F(DropZoneTest, WhatAFeatureRemembersIsGoneWithTheAccount) {
    ann.Ask(DropZoneRoutes::GetEvent);
    Play();
    ASSERT_EQ(database.Run("SELECT wins FROM dropZone").size(), 1u);
    // Removing the player has to clear the table that belongs to the feature as well, not just the
    // account.
    server.World().players.Remove({"t", "ann"});
    EXPECT_TRUE(database.Run("SELECT wins FROM dropZone").empty());
}

}  // namespace
}  // namespace Backend
