#include "game/events/LiveEvents.h"
#include "game/events/dropzone/DropZone.h"
#include "game/events/tasks/DailyTasks.h"
#include "game/events/tournament/Tournament.h"
#include "protocol/leaderboard.pb.h"
#include "protocol/league.pb.h"
#include "protocol/reward.pb.h"
#include "protocol/routes/DropZoneRoutes.h"
#include "protocol/routes/LeaderboardRoutes.h"
#include "tests/game/ServedGame.h"

namespace Game {
namespace {

using namespace Rivoze::Server::Routes;

// The server tells a streak; crates wait at 3 and 5 wins.
struct LiveEventTest : ServedLevelTest {
    LiveEventTest() {
        told.mutable_player_data()->mutable_state()->set_match_level(40);
        *told.mutable_server_time_utc() = Protocol::ToTimestamp(serversNow);
        Announce("drop-zone-728");
        server.MockRoute(Match3Routes::Finish, [this](const auto&) {
            CountWin();
            protos::Match3FinishResponse answer;
            answer.mutable_drop_zone_data()->set_streak(streak);
            answer.mutable_drop_zone_data()->set_attempt(attempt);
            return answer;
        });
        server.MockRoute(DropZoneRoutes::GetEvent, [this](const auto&) { return told.drop_zone_event(); });
    }

    void Announce(const std::string& run) {
        auto& event = *told.mutable_drop_zone_event();
        event.Clear();
        event.set_id(run);
        *event.mutable_end_time() = Protocol::ToTimestamp(serversNow + std::chrono::hours(5));
        for (const int wins : {3, 5}) {
            auto& crate = *event.add_rewarding_milestones();
            crate.set_required_criteria(wins);
            crate.mutable_reward()->set_type(protos::AWARD_CHEST);
            for (int i = 0; i < 2; ++i) {
                auto& coins = *crate.mutable_reward()->mutable_chest_data()->add_content();
                coins.set_type(protos::AWARD_COINS);
                coins.set_quantity(100 * wins);
            }
        }
    }
    void TellStreak(int wins) {
        streak = wins;
        referee.FinishLevel(win);
        Settle();
    }
    void StartWith(int wins) {
        told.mutable_player_data()->mutable_drop_zone()->set_streak(wins);
        HangUp();
        Settle();
    }

    // Whatever this device believes.
    const Engine::DateTime serversNow = Engine::DateTime::FromDate(2031, 5, 1);
    DropZone& zone = DropZone::Instance();
    int streak = 0, attempt = 0;
};

TEST_F(LiveEventTest, EachPrizeIsPaidOnceWhateverWasLost) {
    told.mutable_player_data()->mutable_drop_zone()->set_streak(2);
    Begin();
    EXPECT_FALSE(zone.HasPrize());
    TellStreak(3);
    ASSERT_TRUE(zone.HasPrize());
    // The game ends, and the next one hears the same once more.
    StartWith(3);
    ASSERT_TRUE(zone.HasPrize());
    EXPECT_EQ(zone.CollectPrize()->contents.front().amount, 600) << "two awards of a kind are one";
    EXPECT_EQ(player.coinDelta.Get(), 600);
    EXPECT_FALSE(zone.HasPrize());
    StartWith(3);
    EXPECT_FALSE(zone.HasPrize());
    EXPECT_EQ(player.coinDelta.Get(), 600) << "the server doesn't know of it";

    // The answer to a level never came.
    StartWith(5);
    ASSERT_TRUE(zone.HasPrize());
    zone.CollectPrize();
    // Who has fallen wins them again.
    TellStreak(0);
    TellStreak(3);
    EXPECT_TRUE(zone.HasPrize());
}

TEST_F(LiveEventTest, EachAttemptPaysAnew) {
    Begin();
    while (attempt++ < 2) {
        TellStreak(0);
        TellStreak(3);
        ASSERT_TRUE(zone.HasPrize()) << attempt;
        zone.CollectPrize();
        GlobalManager::Instance().rewardsManager.CollectDeltas();
        Settle();
        told.mutable_player_data()->mutable_drop_zone()->set_attempt(attempt);
        StartWith(3);
        EXPECT_FALSE(zone.HasPrize());
    }
}

TEST_F(LiveEventTest, WhatAnotherDeviceHasReachedIsPaidUnlessItWasCountedThere) {
    protos::Telling& telling = *told.mutable_player_data()->mutable_currency()->mutable_telling();
    told.mutable_player_data()->mutable_drop_zone()->set_streak(3);
    told.set_has_played_elsewhere(true);
    Begin();
    ASSERT_TRUE(zone.HasPrize()) << "nobody has seen it there";
    telling.add_gains("drop-zone-728-3/0");
    StartWith(3);
    EXPECT_FALSE(zone.HasPrize());
    StartWith(5);
    EXPECT_EQ(zone.CollectPrize()->total, 5);
    EXPECT_FALSE(zone.HasPrize());
}

TEST_F(LiveEventTest, WhatAnotherDeviceHasReachedBeforeGainsHadNamesWasPaidThere) {
    told.mutable_player_data()->mutable_drop_zone()->set_streak(4);
    Begin();
    EXPECT_FALSE(zone.HasPrize());
    TellStreak(5);
    EXPECT_TRUE(zone.HasPrize());
    zone.CollectPrize();
    // The player has fallen there, and won again, and is back.
    TellStreak(0);
    told.set_has_played_elsewhere(true);
    told.mutable_player_data()->mutable_currency()->mutable_telling()->set_are_some_unnamed(true);
    StartWith(3);
    EXPECT_FALSE(zone.HasPrize());
}

TEST_F(LiveEventTest, ATaskPaysItsPrizeAndTheWeeksChestThatItReaches) {
    protos::DailyTasks tasks;
    protos::Task& task = *tasks.add_today_tasks();
    task.set_status(protos::DONE);
    task.mutable_reward()->set_type(protos::AWARD_CHEST);
    auto& inside = *task.mutable_reward()->mutable_chest_data();
    for (const auto& [type, count] :
         {std::pair(protos::AWARD_COINS, 100), {protos::AWARD_DAILY_TASKS_GREEN_MARK, 2}}) {
        inside.add_content()->set_type(type);
        inside.mutable_content()->rbegin()->set_quantity(count);
    }
    for (const int marks : {2, 5}) {
        protos::WeeklyMilestone& chest = *tasks.add_weekly_milestones();
        chest.set_requiredcriteria(marks);
        chest.mutable_reward()->set_type(protos::AWARD_COINS);
        chest.mutable_reward()->set_quantity(1000);
    }
    DailyTasks::Instance().Pretend(tasks);
    const int before = player.coins.Get();
    EXPECT_EQ(DailyTasks::Instance().Collect(0).size(), 2u);
    EXPECT_EQ(player.coins.Get(), before + 1100);
    EXPECT_TRUE(referee.IsTelling());
    EXPECT_TRUE(DailyTasks::Instance().Collect(0).empty());
    EXPECT_EQ(player.coins.Get(), before + 1100);
}

TEST_F(LiveEventTest, ItLastsAsLongAsTheServerSaysAndOpensWithItsLevel) {
    Begin();
    EXPECT_TRUE(zone.IsOn());
    EXPECT_EQ(zone.EndsAt() - runtime.clock.UtcNow() > std::chrono::hours(4), true);
    player.matchLevel.Set(34);
    EXPECT_FALSE(zone.IsOn()) << "its level is still to be won";
    player.matchLevel.Set(40);
    runtime.clock.Sleep(std::chrono::hours(6));
    EXPECT_FALSE(zone.IsOn());

    Announce("drop-zone-731");
    *told.mutable_drop_zone_event()->mutable_end_time() =
        Protocol::ToTimestamp(serversNow + std::chrono::hours(50));
    LiveEvents::Refresh();
    Settle();
    EXPECT_TRUE(zone.IsOn());
    EXPECT_EQ(zone.Run(), "drop-zone-731");
    TellStreak(3);
    EXPECT_TRUE(zone.HasPrize()) << "who has entered here begins at 0";
}

TEST_F(LiveEventTest, AfterTheLastTournamentHomeLeadsToTheNewerGame) {
    const Tournament& tournament = Tournament::Instance();
    auto& state = *told.mutable_player_data()->mutable_state();
    protos::EndOfContentData& end = *told.mutable_player_data()->mutable_end_of_content();
    state.set_match_level(831);
    end.set_is_app_update_required(true);
    Begin();
    EXPECT_TRUE(tournament.NeedsAppUpdate());

    end.mutable_tournament()->set_tournament_id("tournament-7");
    end.mutable_tournament()->add_levels(12);
    const auto endsIn = [&](std::chrono::hours time) {
        *end.mutable_tournament()->mutable_end_time() = Protocol::ToTimestamp(serversNow + time);
        HangUp();
        Settle();
        return tournament.NeedsAppUpdate();
    };
    EXPECT_FALSE(endsIn(std::chrono::hours(5))) << "there is still something to play";
    EXPECT_TRUE(GlobalManager::Instance().round);
    end.mutable_player_data()->add_pending_prizes()->set_type(protos::AWARD_COINS);
    EXPECT_FALSE(endsIn(std::chrono::hours(-5))) << "and something to fetch";
    end.mutable_player_data()->clear_pending_prizes();
    EXPECT_TRUE(endsIn(std::chrono::hours(-5)));
    EXPECT_FALSE(GlobalManager::Instance().round) << "nobody pays for a round that doesn't count";
}

TEST_F(LiveEventTest, WhoHasNoPointsYetComesLastInTheTournament) {
    GlobalManager::Instance().playerId = "ann";
    int others = 20;
    server.MockRoute(LeaderboardRoutes::Get, [&](const auto&) {
        protos::Leaderboard ranking;
        for (int rank = 1; rank <= others; ++rank) ranking.add_entries()->set_rank(rank);
        return ranking;
    });
    Begin();
    const auto load = [&] {
        const auto loading = Tournament::Instance().LoadLeaderboardFromServer();
        Settle();
        return *loading.Get();
    };
    const protos::LeaderboardEntry last = load().entries(20).leaderboard_entry();
    EXPECT_EQ(last.player_id(), "ann");
    EXPECT_EQ(last.rank(), 21);
    others = 50;
    EXPECT_EQ(load().entries_size(), 50) << "there is no room";
}

TEST_F(LiveEventTest, WhoTurnsTheClockOfTheirDeviceMissesNothing) {
    Begin();
    for (const int days : {3, -40, 1, 1, 1}) {
        runtime.clock.SetUtcNow(runtime.clock.UtcNow() + std::chrono::days(days));
        Settle();
        EXPECT_TRUE(zone.IsOn());
        EXPECT_LT(zone.EndsAt() - runtime.clock.UtcNow(), std::chrono::hours(6));
    }
}

}  // namespace
}  // namespace Game
