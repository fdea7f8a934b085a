#include "game/events/dropzone/DropZone.h"
#include "game/events/hunt/TreasureHunt.h"
#include "game/events/league/LeaguesManager.h"
#include "game/events/popcorn/PopcornParty.h"
#include "game/events/season/SeasonPass.h"
#include "game/events/tasks/DailyTasks.h"
#include "game/level/GameScene.h"
#include "game/match3/board/EndSequences.h"
#include "game/match3/board/GameBoard.h"
#include "game/server/GameInitializer.h"
#include "protocol/routes/TreasureHuntRoutes.h"
#include "protocol/startup.pb.h"
#include "tests/play/Belongings.h"
#include "tests/play/ServedPlay.h"

namespace Game {
namespace {

// Somebody plays week after week, with all live events. The servers' clock goes on from one to the next.
class SixWeeksTest : public ServedPlay {
protected:
    SixWeeksTest() {
        hasEvents = true;
        Begin([](Engine::PreferenceStore& device) {
            PlayLongAgo(device);
            device.Set("matchLevel", 60);
            device.Set("tickets", 50'000);
        });
        // Neighbours have come by meanwhile, and what they took is gone. Nothing else has come home yet.
        GameInitializer::Instance().started.Subscribe([this](const protos::StartupResponse& told) {
            own = Belongings::Now();
            const auto& gifts = told.battle_pass_event().auto_claimed_rewards();
            const auto& tasks = told.daily_tasks().auto_collected_from_past_day();
            Expect(gifts);
            Expect(tasks);
            giftsLeftOver = gifts.size();
            tasksLeftOver += tasks.size();
            isBack = true;
        });
        GoHome();
        GetQuiet();
    }

    template <class Awards>
    void Expect(const Awards& prizes) {
        for (const protos::PlayerAward& prize : prizes) own += prize;
    }
    void GetQuiet() {
        // How a league has ended is asked anew whenever home is entered, and shown only then.
        const auto isQuiet = [] {
            return IsHomeQuiet() && LeaguesManager::Instance().Status() != protos::LEAGUE_STATUS_FINISHED;
        };
        GoOnUntil(isQuiet, "home", {"press CloseButton"});
    }
    void GetPaid(const std::string& what) {
        GetQuiet();
        EXPECT_EQ(Belongings::Now(), own) << what;
    }

    // --- Time passes

    void ConnectAnew() {
        isBack = false;
        Do("server hangup");
        Until([this] { return isBack; }, "the servers");
        const LeaguesManager& leagues = LeaguesManager::Instance();
        if (leagues.Status() != protos::LEAGUE_STATUS_FINISHED) return;
        Until([&] { return leagues.IsFinalStandingReady(); }, "the league's end");
        const auto& place = leagues.LeagueDivisionLeaderboard().player_entry();
        if (place.result() != protos::LEAGUE_RESULT_DEMOTED) own += place.reward();
    }
    void LetBegin(const std::string& event) {
        // An answer that is still under way would tell of the new day before the connection breaks.
        Do("ask currency.get");
        Do("server event " + event);
        ConnectAnew();
        GetPaid("left over before " + event);
    }
    void ExpectServersToAgree() {
        const Belongings here = Belongings::Now();
        ConnectAnew();
        GetQuiet();
        EXPECT_EQ(Belongings::Now(), here) << "on the server";
    }

    // One at a time.
    void AwaitShortEvent(const MilestoneEvent& event) {
        Until([&] { return event.IsOn(); }, event.Feature());
        const std::initializer_list<const MilestoneEvent*> all = {
            &PopcornParty::Instance(), &DropZone::Instance(), &TreasureHunt::Instance()};
        for (const MilestoneEvent* each : all) EXPECT_EQ(each->IsOn(), each == &event) << each->Feature();
    }

    // --- What the player does

    // Whatever the event has promised for that comes by itself.
    void Win(MilestoneEvent& event, int powerUps = 0) {
        const auto& level = EnterLevel("press CloseButton");
        own = Belongings::Now();
        const int before = event.Total();
        Do("win 0 0 0 0 " + std::to_string(powerUps));
        protos::PlayerAward ofTheLevel;
        ofTheLevel.set_type(protos::AWARD_TICKETS);
        ofTheLevel.set_quantity(level.gameBoard->ending.ticketsAwarded);
        own += ofTheLevel;
        Until([&] { return event.Total() > before; }, "the points");
        for (const WaitingPrizes::Milestone& milestone : event.Milestones()) {
            if (milestone.total > before && milestone.total <= event.Total())
                Expect(milestone.prize.awards());
        }
        using Rivoze::Server::Routes::TreasureHuntRoutes;
        Until([] { return !ServerWrapper::Instance().IsAnswerDue(TreasureHuntRoutes::Claim); }, "treasures");
        GetPaid(event.Run() + " at " + std::to_string(event.Total()));
    }
    void WinFirstPrize(MilestoneEvent& event) {
        while (event.Total() < event.Milestones().front().total) Win(event);
    }
    void ClaimTasks() {
        DailyTasks& tasks = DailyTasks::Instance();
        Until([&] { return tasks.Count() > 0; }, "a finished task");
        own = Belongings::Now();
        for (int place = 0; place < tasks.Told().today_tasks_size(); ++place) Expect(tasks.Collect(place));
        GetPaid("tasks");
    }
    static int GiftsReached() {
        const SeasonPass& pass = SeasonPass::Instance();
        return pass.PlaceOf(pass.Points()).reached;
    }
    void ClaimGifts() {
        SeasonPass& pass = SeasonPass::Instance();
        using enum SeasonPass::Lane;
        own = Belongings::Now();
        for (int gift = 0; gift < GiftsReached(); ++gift) {
            if (pass.StateOf(gift, Free) != SeasonPass::Gift::Waiting) continue;
            own += pass.PrizeOf(gift, Free);
            const auto claiming = pass.Collect(gift, Free);
            Until([&] { return claiming.IsDone(); }, "a gift");
        }
        GetPaid("gifts");
    }
    // As if the player had won so much.
    void SetLeaguePoints(int points) {
        Do(R"(ask leagueCheats.setScore {"value":)" + std::to_string(points) + '}');
        GetQuiet();
    }

    Belongings own;  // what the player must have by now
    int giftsLeftOver = 0, tasksLeftOver = 0;
    bool isBack = false;
};

TEST_F(SixWeeksTest, EachEventPaysWhatItPromisesAndBothSidesHoldTheSame) {
    constexpr int weeks = 6, weeksOfSeason = 4;
    LetBegin("season-pass");
    for (int week = 1; week <= weeks; ++week) {
        SCOPED_TRACE("week " + std::to_string(week));
        PopcornParty& party = PopcornParty::Instance();
        AwaitShortEvent(party);
        Win(party, party.Milestones()[0].total - 1);
        Win(party, party.Milestones()[1].total);
        // Every other week the day ends before anything was claimed.
        if (week % 2 == 1) ClaimTasks();
        LetBegin("drop-zone");
        AwaitShortEvent(DropZone::Instance());
        WinFirstPrize(DropZone::Instance());
        LetBegin("treasure-hunt");
        AwaitShortEvent(TreasureHunt::Instance());
        // Both kinds have paid by then. Later ones end before the first island.
        if (week > 2) {
            Win(TreasureHunt::Instance());
        } else {
            WinFirstPrize(TreasureHunt::Instance());
        }

        // The first season's gifts are never claimed.
        if (week > weeksOfSeason) ClaimGifts();
        // One league is won, and the next one lost.
        if (week == 1) SetLeaguePoints(100'000);
        if (week == 2) SetLeaguePoints(5);
        ExpectServersToAgree();
        const int gifts = GiftsReached();
        EXPECT_GT(gifts, 1);
        LetBegin("league");
        EXPECT_EQ(giftsLeftOver, week == weeksOfSeason ? gifts : 0);
        EXPECT_EQ(LeaguesManager::Instance().PlayerLeagueData().division(),
                  week == 1 ? protos::LEAGUE_DIVISION_INTERMEDIATE_1 : protos::LEAGUE_DIVISION_BEGINNER);
        if (HasFailure()) return;
    }
    EXPECT_GT(tasksLeftOver, 0);
}

}  // namespace
}  // namespace Game
