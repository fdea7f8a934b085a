#include "engine/core/DateText.h"
#include "protocol/Timestamps.h"
#include "protocol/daily_tasks.pb.h"
#include "protocol/drop_zone.pb.h"
#include "protocol/incentive.pb.h"
#include "protocol/league.pb.h"
#include "protocol/primitives.pb.h"
#include "protocol/routes/DropZoneRoutes.h"
#include "protocol/routes/IncentiveRoutes.h"
#include "protocol/routes/LeagueRoutes.h"
#include "protocol/routes/TreasureHuntRoutes.h"
#include "protocol/treasure_hunt.pb.h"
#include "tests/backend/GameServerTest.h"

namespace Backend {
namespace {

using std::chrono::days;

struct ManyYearsTest : GameServerTest {
    bool IsOn(const google::protobuf::Timestamp& begin, const google::protobuf::Timestamp& end) const {
        return Protocol::ToDateTime(begin) <= clock.UtcNow() && clock.UtcNow() < Protocol::ToDateTime(end);
    }
    // Short events follow each other without a gap.
    bool HasShortEvent(TestGame& game, const protos::StartupResponse& told) const {
        const protos::TreasureHuntEvent hunt = game.Ask(TreasureHuntRoutes::Get).details();
        return told.has_meter_fill_event() || IsOn(hunt.start_time(), hunt.end_time()) ||
               game.Ask(DropZoneRoutes::GetEvent).rewarding_milestones_size() > 0;
    }
    void Visit() {
        TestGame ann(server, "ann");
        const protos::StartupResponse told = ann.Start();
        if (told.player_data().league().status() == protos::LEAGUE_STATUS_FINISHED)
            ann.Ask(LeagueRoutes::AckResult);
        const protos::PlayerLeagueData league = ann.Ask(LeagueRoutes::Get);
        const protos::BattlePassDetails& season = told.battle_pass_event().details();
        const protos::DailyTasks& tasks = told.daily_tasks();
        const std::pair<const char*, bool> open[] = {
            {"league", IsOn(league.start_time_utc(), league.end_time_utc())},
            {"season", IsOn(season.start_time_utc(), season.end_time_utc())},
            {"tasks", IsOn(tasks.daily_start_time_utc(), tasks.daily_end_time_utc())},
            {"short event", HasShortEvent(ann, told)},
            {"tickets", ann.Ask(IncentiveRoutes::CollectHourlyBonus).received_tickets() > 0}};
        for (const auto& [what, isOpen] : open)
            EXPECT_TRUE(isOpen) << what << " on " << Engine::ToIsoText(clock.UtcNow());
        ann.StartLevel();
        EXPECT_GT(ann.Win().league_data().score(), league.score());
    }
};

// Once a week, but for some long absences and clocks that are wrong for a day.
TEST_F(ManyYearsTest, WhoeverComesBackFindsEverythingOpen) {
    TestGame(server, "ann").Start();
    Change("ann", [](GamePlayer& player) { player.matchLevel = 100; });
    for (int week = 0; clock.UtcNow() < Engine::DateTime::FromDate(2040, 1, 1); ++week) {
        const days wrong{week % 10 == 3 ? 400 : week % 10 == 7 ? -40 : 0};
        for (const days turned : {wrong, -wrong}) {
            clock.SetUtcNow(clock.UtcNow() + turned);
            Visit();
            clock.Sleep(days(1));
        }
        clock.Sleep(days(week % 50 == 49 ? 200 : 5));
    }
}

}  // namespace
}  // namespace Backend
