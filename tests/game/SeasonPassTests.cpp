#include "game/events/season/SeasonPass.h"
#include "game/park/tickets/FreeTickets.h"

#include "game/events/LiveEvents.h"
#include "game/events/WaitingPrizes.h"
#include "game/state/GainBook.h"
#include "protocol/reward.pb.h"
#include "protocol/routes/BattlePassRoutes.h"
#include "tests/game/ServedGame.h"

namespace Game {
namespace {

using Lane = SeasonPass::Lane;
using Gift = SeasonPass::Gift;

// Milestones at 0, 10 and 30 points.
struct SeasonPassTest : ServedLevelTest {
    SeasonPassTest() {
        told.mutable_player_data()->mutable_state()->set_match_level(50);
        *told.mutable_server_time_utc() = Protocol::ToTimestamp(serversNow);
        auto& details = *told.mutable_battle_pass_event()->mutable_details();
        details.set_id("season-pass-31");
        *details.mutable_end_time_utc() = Protocol::ToTimestamp(serversNow + std::chrono::hours(5));
        for (const int points : {0, 10, 30}) {
            auto& milestone = *details.add_milestones();
            milestone.set_required_criteria(points);
            milestone.mutable_free_lane_reward()->set_type(protos::AWARD_TICKETS);
            milestone.mutable_free_lane_reward()->set_quantity(100);
            milestone.mutable_premium_lane_reward()->set_type(protos::AWARD_COINS);
            told.mutable_battle_pass_event()->mutable_player_data()->add_milestones();
        }
        using Rivoze::Server::Routes::BattlePassRoutes;
        server.MockRoute(BattlePassRoutes::Get, [this](const auto&) { return told.battle_pass_event(); });
        server.MockRoute(BattlePassRoutes::Claim, [this](const auto& wanted) {
            ++claims;
            protos::BattlePass& season = *told.mutable_battle_pass_event();
            season.mutable_player_data()
                ->mutable_milestones(wanted.milestone_index())
                ->set_is_free_lane_claimed(true);
            return season.details().milestones(wanted.milestone_index()).free_lane_reward();
        });
    }

    void StartWith(int points) {
        told.mutable_battle_pass_event()->mutable_player_data()->set_points(points);
        HangUp();
        Settle();
    }

    const Engine::DateTime serversNow = Engine::DateTime::FromDate(2031, 5, 1);
    SeasonPass& pass = SeasonPass::Instance();
    int claims = 0;
};

TEST_F(SeasonPassTest, PointsLieBetweenMilestones) {
    Begin();
    const struct {
        int points, reached, done, length;
    } cases[] = {{0, 1, 0, 10},   {9, 1, 9, 10},   {10, 2, 0, 20},
                 {20, 2, 10, 20}, {30, 3, 20, 20}, {99, 3, 20, 20}};
    for (const auto& one : cases) {
        const SeasonPass::Place place = pass.PlaceOf(one.points);
        EXPECT_EQ(place.reached, one.reached) << one.points;
        EXPECT_EQ(place.done, one.done) << one.points;
        EXPECT_EQ(place.length, one.length) << one.points;
    }
}

TEST_F(SeasonPassTest, ThePassOpensTheSecondLaneOfAllThatWasReached) {
    Begin();
    StartWith(10);
    pass.ShowAtHome();
    EXPECT_EQ(pass.Count(), 2);
    EXPECT_EQ(pass.StateOf(1, Lane::Pass), Gift::Locked);
    GainBook().Receive(protos::AWARD_BATTLE_PASS, 1);
    Settle();
    EXPECT_EQ(pass.Count(), 2) << "it was for another season";
    EXPECT_EQ(FreeTickets::Instance().Parts().bonuses.pass, 0);
    told.mutable_battle_pass_event()->mutable_player_data()->set_is_premium(true);
    GainBook().Receive(protos::AWARD_BATTLE_PASS, 1);
    Settle();
    EXPECT_EQ(pass.Count(), 4);
    EXPECT_GT(FreeTickets::Instance().Parts().bonuses.pass, 0);
    EXPECT_EQ(pass.StateOf(1, Lane::Pass), Gift::Waiting);
    EXPECT_EQ(pass.StateOf(2, Lane::Pass), Gift::Locked);
    runtime.clock.Sleep(std::chrono::hours(6));
    EXPECT_FALSE(pass.HasPass()) << "it ends with the season";
}

TEST_F(SeasonPassTest, ItBeginsWhenTheServerSays) {
    auto& begin = *told.mutable_battle_pass_event()->mutable_details()->mutable_start_time_utc();
    begin = Protocol::ToTimestamp(serversNow + std::chrono::hours(2));
    Begin();
    EXPECT_FALSE(pass.IsOn());
    // Whoever pays for it by then is told so: to a server whose clock is ahead it has begun.
    int openings = 0;
    pass.opened.Subscribe(Engine::Handle(pass), [&openings] { ++openings; });
    told.mutable_battle_pass_event()->mutable_player_data()->set_is_premium(true);
    GainBook().Receive(protos::AWARD_BATTLE_PASS, 1);
    Settle();
    EXPECT_EQ(openings, 1);
    runtime.clock.Sleep(std::chrono::hours(3));
    EXPECT_TRUE(pass.IsOn());
    EXPECT_TRUE(pass.HasPass());
}

TEST_F(SeasonPassTest, WhatTheServerSaysNothingOfIsUnclaimed) {
    told.mutable_battle_pass_event()->mutable_player_data()->clear_milestones();
    Begin();
    StartWith(10);
    pass.ShowAtHome();
    EXPECT_EQ(pass.Count(), 2);
    EXPECT_FALSE(pass.IsComplete());
}

TEST_F(SeasonPassTest, AQuickFingerClaimsAGiftOnce) {
    Begin();
    const int tickets = player.tickets.Get();
    pass.Collect(0, Lane::Free);
    pass.Collect(0, Lane::Free);
    pass.Collect(1, Lane::Free);
    Settle();
    EXPECT_EQ(claims, 1);
    EXPECT_EQ(player.tickets.Get(), tickets + 100);
    EXPECT_EQ(pass.StateOf(0, Lane::Free), Gift::Collected);
}

TEST_F(SeasonPassTest, WhoIsTooLateTakesNoGiftFromTheNextSeason) {
    Begin();
    runtime.clock.Sleep(std::chrono::hours(5));
    pass.Collect(0, Lane::Free);
    Settle();
    EXPECT_EQ(claims, 0);
}

TEST_F(SeasonPassTest, WhatIsLeftOfASeasonComesOnceHoweverOftenItIsTold) {
    protos::PlayerAward& left = *told.mutable_battle_pass_event()->add_auto_claimed_rewards();
    left.set_type(protos::AWARD_TICKETS);
    left.set_quantity(50);
    Begin();
    StartWith(0);
    ASSERT_TRUE(WaitingPrizes::Instance().Has("season-pass"));
    WaitingPrizes::Instance().Collect("season-pass");
    StartWith(0);
    EXPECT_FALSE(WaitingPrizes::Instance().Has("season-pass"));
}

// Whoever asks for the configuration has heard all, and is never told of it again.
TEST_F(SeasonPassTest, WhatOneAnswerBringsIsKeptAsAWholeBeforeTheServerKnowsThatItWasHeard) {
    protos::PlayerAward gift;
    gift.set_type(protos::AWARD_TICKETS);
    gift.set_quantity(50);
    *told.mutable_battle_pass_event()->add_auto_claimed_rewards() = gift;
    *told.mutable_daily_tasks()->mutable_daily_start_time_utc() = told.server_time_utc();
    *told.mutable_daily_tasks()->add_auto_collected_from_past_day() = gift;
    *told.mutable_welcome_back_bonus()->add_awards() = gift;
    int hearings = 0;
    server.MockRoute(Rivoze::Server::Routes::ConfigurationRoutes::GetConfigs, [&](const auto&) {
        ++hearings;
        for (const char* event : {"season-pass", "daily-tasks", "welcome-back"})
            EXPECT_TRUE(WaitingPrizes::Instance().Has(event)) << event;
        return protos::ConfigurationList();
    });
    Begin();
    EXPECT_GT(hearings, 0);
}

}  // namespace
}  // namespace Game
