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

// On any day of the week and of the calendar, after some long absences, and with clocks that are wrong at
// times.
TEST_F(ManyYearsTest, WhoeverComesBackFindsEverythingOpen) {
    TestGame(server, "ann").Start();
    Change("ann", [](GamePlayer& player) { player.matchLevel = 100; });
    for (int visit = 0; clock.UtcNow() < Engine::DateTime::FromDate(2040, 1, 1); ++visit) {
        const days wrong{visit % 10 == 3 ? 400 : visit % 10 == 7 ? -40 : 0};
        clock.SetUtcNow(clock.UtcNow() + wrong);
        Visit();
        clock.SetUtcNow(clock.UtcNow() - wrong);
        if (wrong != days(0)) Visit();
        clock.Sleep(days(visit % 40 == 39 ? 200 : 17));
    }
}

}  // namespace
}  // namespace Backend
