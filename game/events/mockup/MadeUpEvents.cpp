#include "game/events/mockup/MadeUpEvents.h"

#include "engine/core/Clock.h"
#include "game/events/league/LeaguesMockupData.h"
#include "game/events/tasks/DailyTasksMockup.h"
#include "protocol/Timestamps.h"

namespace Game {
namespace {

struct Prize {
    int total;
    protos::AwardType award, premium;
};
constexpr Prize prizes[] = {
    {10, protos::AWARD_COINS, protos::AWARD_TICKETS},
    {20, protos::AWARD_DARTS, protos::AWARD_MALLETS},
    {30, protos::AWARD_TICKETS, protos::AWARD_TORNADOES},
    {50, protos::AWARD_WATER_GUNS, protos::AWARD_PRE_LEVEL_BOMBS},
    {60, protos::AWARD_15_TIMED_PRE_LEVEL_ROCKETS, protos::AWARD_30_TIMED_PRE_LEVEL_BOMBS}};

protos::PlayerAward One(protos::AwardType type) {
    protos::PlayerAward award;
    award.set_type(type);
    award.set_quantity(1);
    return award;
}

// From ten minutes ago on, for ten more.
void SetTimes(google::protobuf::Timestamp& begin, google::protobuf::Timestamp& end) {
    constexpr std::chrono::minutes half(10);
    const Engine::DateTime now = Engine::Clock::Current().UtcNow();
    begin = Protocol::ToTimestamp(now - half);
    end = Protocol::ToTimestamp(now + half);
}

void AddSeason(protos::BattlePass& pass) {
    constexpr int points = 25;
    pass.mutable_player_data()->set_points(points);
    protos::BattlePassDetails& season = *pass.mutable_details();
    season.set_id("Test");
    SetTimes(*season.mutable_start_time_utc(), *season.mutable_end_time_utc());
    for (const Prize& prize : prizes) {
        protos::BattlePassMilestone& milestone = *season.add_milestones();
        milestone.set_required_criteria(prize.total);
        *milestone.mutable_free_lane_reward() = One(prize.award);
        *milestone.mutable_premium_lane_reward() = One(prize.premium);
        pass.mutable_player_data()->add_milestones();
    }
}

void AddPopcorn(protos::MeterFillEvent& party) {
    party.set_id("meter-fill-0");
    party.set_type(protos::METER_FILL_EVENT_TYPE_ROCKETS);
    SetTimes(*party.mutable_start_time(), *party.mutable_end_time());
    for (const Prize& prize : prizes) {
        protos::MeterFillEventMilestone& milestone = *party.add_milestones();
        milestone.set_total_amount_needed(prize.total);
        *milestone.add_rewards() = One(prize.award);
    }
}

void AddDropZone(protos::DropZoneEvent& zone) {
    zone.set_id("drop-zone-0");
    SetTimes(*zone.mutable_start_time(), *zone.mutable_end_time());
    constexpr int crates = 3;
    for (int wins = 1; wins <= crates; ++wins) {
        protos::DropZoneEventRewardingMilestone& crate = *zone.add_rewarding_milestones();
        crate.set_required_criteria(wins);
        *crate.mutable_reward() = LeaguesMockupData::GetPlayerAwardPerPosition(crates - wins + 1);
    }
}

}  // namespace

protos::StartupResponse MadeUpEvents() {
    protos::StartupResponse told;
    AddSeason(*told.mutable_battle_pass_event());
    AddPopcorn(*told.mutable_meter_fill_event());
    AddDropZone(*told.mutable_drop_zone_event());
    *told.mutable_daily_tasks() = GenerateDailyTasksData();
    *told.mutable_player_data()->mutable_league() = LeaguesMockupData::GeneratePlayerLeagueData(
        protos::LEAGUE_DIVISION_BEGINNER, 1, protos::LEAGUE_STATUS_ONGOING);
    return told;
}

}  // namespace Game
