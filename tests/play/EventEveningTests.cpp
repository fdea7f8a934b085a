#include <algorithm>
#include <array>
#include <iostream>
#include <map>
#include <optional>

#include "engine/core/Clock.h"
#include "game/events/arcade/ArcadeManager.h"
#include "game/events/dropzone/DropZone.h"
#include "game/events/hunt/TreasureHunt.h"
#include "game/events/league/LeaguesManager.h"
#include "game/events/popcorn/PopcornParty.h"
#include "game/events/season/SeasonPass.h"
#include "game/events/tasks/DailyTasks.h"
#include "game/level/GameScene.h"
#include "game/match3/board/EndSequences.h"
#include "game/match3/board/GameBoard.h"
#include "game/park/tickets/FreeTickets.h"
#include "game/server/GameInitializer.h"
#include "game/store/ContentGiver.h"
#include "game/store/Shop.h"
#include "protocol/routes/BattlePassRoutes.h"
#include "protocol/routes/DailyTasksRoutes.h"
#include "protocol/routes/LeagueRoutes.h"
#include "protocol/routes/TreasureHuntRoutes.h"
#include "tests/play/Belongings.h"
#include "tests/play/Seeds.h"
#include "tests/play/ServedPlay.h"
#include "tests/support/FullDisk.h"

namespace Game {
namespace {

using namespace Rivoze::Server::Routes;
using namespace Rivoze::Source::Match3;

// An evening full of live events on two devices, while the game and its servers die again and again, clocks
// are turned, and disks take nothing. It is known to the coin what the player has to have.
class EventEveningTest : public ServedPlay {
protected:
    EventEveningTest() { hasEvents = true; }

    void Play(int seed) {
        dice.Seed(static_cast<std::uint64_t>(seed));
        // These take turns with each other. All else always takes place.
        constexpr const char* inTurn[] = {"meter-fill", "drop-zone", "treasure-hunt"};
        ForgetAll();
        ahead = TimeUntil(inTurn[seed % 3]);
        isSlow = seed % 2 == 0;
        clockAhead = {};
        promised.clear();
        streaks.clear();
        deaths = serversDeaths = moves = copies = gains = leagues = 0;
        device = 0;
        hasCopy = {};
        feesAtRisk = 0;
        Begin([](Engine::PreferenceStore& device) {
            PlayLongAgo(device);
            device.Set("matchLevel", 60);
            device.Set("tickets", 50'000);
        });
        earned = Belongings::Now();
        GoHome();
        GetQuiet();
        SignInOnBothDevices();

        DrawTrouble();
        using Self = EventEveningTest;
        constexpr void (Self::*wishes[])() = {&Self::WinLevel,   &Self::WinLevel,      &Self::WinLevel,
                                              &Self::Claim,      &Self::GetAhead,      &Self::EndSeason,
                                              &Self::EndLeague,  &Self::PlayAtMachine, &Self::FetchTickets,
                                              &Self::GoShopping, &Self::GoOnElsewhere, &Self::PutStoreBack};
        for (int i = 0; i < 12; ++i) {
            (this->*wishes[dice.Int(std::size(wishes))])();
            ExpectSameBooks();
        }
        framesUntilTrouble = 0;
        fullDisk.reset();
        Claim();
        // What was under way when the last servers died comes now.
        Begin();
        GoHome();
        while (HasGifts()) Claim();
        // What waits on the other device, and what that one leaves to this one.
        for (int i = 0; i < 2; ++i) GoOnElsewhere();
        while (HasGifts()) Claim();
        const Belongings own = Belongings::Now();
        Begin(Forget);
        EXPECT_EQ(Belongings::Now(), own) << "on the server";
        ExpectAllIsPaid();
        GoOnElsewhere();
        EXPECT_EQ(Belongings::Now(), own) << "on the other device";
        std::cout << "Evening " << seed << ": the game died " << deaths << " times, its servers "
                  << serversDeaths << " times; " << moves << " changes of device, " << copies
                  << " older stores; " << gains + promised.size() << " gains" << std::endl;
    }

private:
    // --- What the player has, and has to have

    // With all prizes that were ever reached.
    Belongings Due() const {
        Belongings due = earned;
        for (const auto& [place, prize] : promised) {
            for (const protos::PlayerAward& award : prize.awards()) due += award;
        }
        return due;
    }
    static protos::PlayerAward AwardOf(const Gain& gain) {
        protos::PlayerAward award;
        award.set_type(gain.kind);
        award.set_quantity(gain.amount);
        return award;
    }
    static protos::PlayerAward Tickets(int count) { return AwardOf({protos::AWARD_TICKETS, count}); }
    void ExpectAllIsPaid() const {
        const Belongings own = Belongings::Now();
        Belongings due = Due();
        // Of levels in which the game died.
        const int lostFees = due.Of(protos::AWARD_TICKETS) - own.Of(protos::AWARD_TICKETS);
        EXPECT_GE(lostFees, 0);
        EXPECT_LE(lostFees, feesAtRisk);
        EXPECT_EQ(lostFees % GlobalManager::Instance().entryFee.GetEntryFee(), 0) << lostFees;
        due += Tickets(-lostFees);
        EXPECT_EQ(own, due) << "each prize is paid once";
    }
    void ExpectSameBooks() {
        Engine::Json books;
        const auto agree = [&] {
            books = Try("balances");
            return !books.contains("error") && std::ranges::all_of(books, [](const Engine::Json& kind) {
                return kind["game"] == kind["server"];
            });
        };
        // An answer may have come between two questions.
        for (int tries = 0; tries < 3 && !agree(); ++tries) GetQuiet();
        EXPECT_TRUE(agree()) << books;
    }

    // By the server's totals, as the game hears them.
    void NotePrizes() {
        const SeasonPass& season = SeasonPass::Instance();
        const int reached = season.Run().empty() ? 0 : season.PlaceOf(season.Points()).reached;
        for (int i = 0; i < reached; ++i) Note(season.Run(), i, season.PrizeOf(i, SeasonPass::Lane::Free));
        for (const MilestoneEvent* event : std::initializer_list<const MilestoneEvent*>{
                 &PopcornParty::Instance(), &DropZone::Instance(), &TreasureHunt::Instance()}) {
            if (event->Run().empty()) continue;
            // Whoever has fallen can reach them again.
            auto& [total, falls] = streaks[event->Run()];
            if (event->Total() < total) ++falls;
            total = event->Total();
            for (const WaitingPrizes::Milestone& milestone : event->Milestones()) {
                if (milestone.total <= total)
                    promised.try_emplace({event->Run(), falls, milestone.total}, milestone.prize);
            }
        }
        const protos::DailyTasks& tasks = DailyTasks::Instance().Told();
        for (int i = 0; i < tasks.today_tasks_size(); ++i) {
            const protos::Task& task = tasks.today_tasks(i);
            if (task.status() == protos::DONE || task.status() == protos::CLAIMED)
                Note("task", i, task.reward());
        }
        for (int i = 0; i < tasks.weekly_milestones_size(); ++i) {
            if (tasks.weekly_milestones(i).claimed()) Note("week", i, tasks.weekly_milestones(i).reward());
        }
        const Stored<std::vector<std::string>> orders("deliveredOrders");
        for (const std::string& order : orders.Get()) {
            const auto [prize, isNew] = promised.try_emplace({order, 0, 0});
            if (!isNew) continue;
            for (const Gain& gain : goodsInPack) *prize->second.add_awards() = AwardOf(gain);
        }
        const LeaguesManager& league = LeaguesManager::Instance();
        if (league.IsFinalStandingReady() &&
            league.PlayerLeagueData().result() != protos::LEAGUE_RESULT_DEMOTED)
            Note("league", leagues, league.LeagueDivisionLeaderboard().player_entry().reward());
    }
    void Note(const std::string& source, int place, const protos::PlayerAward& award) {
        const auto [prize, isNew] = promised.try_emplace({source, 0, place});
        if (isNew) *prize->second.add_awards() = award;
    }

    // --- What the player likes to do

    static bool IsSettled() {
        const ServerWrapper& server = ServerWrapper::Instance();
        return IsHomeQuiet() && !server.IsAnswerDue(BattlePassRoutes::Claim) &&
               !server.IsAnswerDue(DailyTasksRoutes::Claim) &&
               !server.IsAnswerDue(TreasureHuntRoutes::Claim) && !ArcadeManager::Instance().HasUntold();
    }
    void GetQuiet() { GoOnUntil(IsSettled, "a quiet home", {"press CloseButton"}); }

    // Without pieces that would fill a bin.
    void WinLevel() {
        const int level = Player().matchLevel.Get(), moved = moves;
        const std::string win = "win 0 0 0 0 " + std::to_string(dice.Int(80));
        const auto isWon = [&] {
            auto* scene = dynamic_cast<GameScene*>(BaseScene::CurrentScene.Get());
            if (!scene || scene->gameState != M3GameStates::Playing) return false;
            const int fee = GlobalManager::Instance().entryFee.GetEntryFee();
            Do(win);
            earned += Tickets(scene->gameBoard->ending.ticketsAwarded - fee);
            ++gains;
            return true;
        };
        GoOnUntil(isWon, "a won level", {"press PlayButton", "press LevelButton", "press CloseButton"});
        // A device that was left tells of its win when it is used again.
        const auto isCounted = [&] { return moves > moved || Player().matchLevel.Get() == level + 1; };
        GoOnUntil([&] { return isCounted() && IsSettled(); }, "home after a level", {"press CloseButton"});
    }
    static bool HasGifts() { return SeasonPass::Instance().Count() + DailyTasks::Instance().Count() > 0; }
    void Claim() {
        // Something breaks while these are on their way.
        if (framesUntilTrouble > 0) framesUntilTrouble = 1 + dice.Int(40);
        SeasonPass& season = SeasonPass::Instance();
        for (int i = 0; i < season.Milestones().size(); ++i) season.Collect(i, SeasonPass::Lane::Free);
        for (int i = 0; i < DailyTasks::Instance().Told().today_tasks_size(); ++i)
            DailyTasks::Instance().Collect(i);
        GetQuiet();
    }
    // The servers may be gone at this moment.
    void Ask(const std::string& request) {
        const auto ask = [&] { return !Try("ask " + request).contains("error"); };
        GoOnUntil(ask, request);
    }
    // As if the player had won many levels.
    void GetAhead() {
        const int points = SeasonPass::Instance().Points() + dice.Int(200);
        Ask("battlePassCheats.setPoints {\"value\":" + std::to_string(points) + "}");
        GetQuiet();
    }
    void EndSeason() {
        Ask("battlePassCheats.createMore");
        if (framesUntilTrouble > 0) framesUntilTrouble = 1 + dice.Int(200);
        GetQuiet();
    }
    void EndLeague() {
        if (LeaguesManager::Instance().PlayerLeagueData().score() == 0) return;
        ++leagues;
        Ask("leagueCheats.cycle");
        framesUntilTrouble = 1 + dice.Int(400);
        GetQuiet();
    }
    void PlayAtMachine() {
        const Belongings before = Belongings::Now(), dueBefore = Due();
        const int died = deaths;
        staysHere = true;
        Do("arcade 20");
        Until([&] { return deaths > died || Scene() == "CoinDozerScene"; }, "the machine");
        const auto isOver = [&, frames = 0]() mutable { return deaths > died || ++frames > 600; };
        TryUntil({"token 0.3", "token -0.4"}, isOver, "a game at the machine");
        // Not before a pack has come again that the game had when it died.
        const auto isHome = [&] {
            if (!IsSettled()) return false;
            const Engine::Json pending = Try("service store pending");
            return pending.contains("orders") && pending["orders"].empty();
        };
        GoOnUntil(isHome, "home from the machine", {"press Exit", "press CloseButton"});
        // What the machine has paid.
        const Belongings due = Due();
        earned += Belongings::Now();
        earned -= before;
        earned += dueBefore;
        earned -= due;
        staysHere = false;
        ++gains;
    }

    // The servers' day begins with the evening, so that it is the first in a row.
    void FetchTickets() {
        GetQuiet();
        const int tickets = FreeTickets::Instance().Parts(1).Total();
        Ask("incentiveCheats.setFreeTicketTimerToNow");
        Try("server hangup");
        GoOnUntil([] { return FreeTickets::Instance().AreReady(); }, "free tickets");
        earned += Tickets(tickets);
        ++gains;
        GoOnUntil([] { return !FreeTickets::Instance().AreReady() && IsSettled(); }, "home with the tickets",
                  {"press FreeTickets", "press CloseButton"});
    }
    void GoShopping() {
        GetQuiet();
        Until([] { return Shop::Instance().IsReady(); }, "the shop");
        goodsInPack = *ContentGiver::GoodsIn(Shop::Instance().Find("family_ticket")->content);
        const int before = PurchasesDelivered();
        if (framesUntilTrouble > 0) framesUntilTrouble = 1 + dice.Int(300);
        staysHere = true;
        GoOnUntil([&] { return PurchasesDelivered() > before; }, "a purchase",
                  {"press Shop", "press buy-family_ticket", "press PayButton"});
        staysHere = false;
        GetQuiet();
    }
    void GoOnElsewhere() {
        fullDisk.reset();
        ++moves;
        device = 1 - device;
        BeginElsewhere();
        GoHome();
        GetQuiet();
    }
    // Whatever has come to this device since the copy was made is known to the server.
    void PutStoreBack() {
        fullDisk.reset();
        GetQuiet();
        if (!std::exchange(hasCopy[device], false)) return;
        ++copies;
        BeginWithCopy(NameOfCopy());
        GoHome();
        GetQuiet();
    }
    std::string NameOfCopy() const { return "copy-" + std::to_string(device); }

    // --- What happens meanwhile

    // Before they have begun, what servers say first would be taken for the answer.
    void Order(const std::string& order) {
        if (!GameInitializer::Instance().IsFirstStart()) Try("server " + order);
    }
    void BetweenFrames() override {
        NotePrizes();
        if (framesUntilTrouble == 0 || --framesUntilTrouble > 0) return;
        // There is room again, and one thing goes wrong after the other.
        if (fullDisk) {
            fullDisk.reset();
            return DrawTrouble();
        }
        const int kind = dice.Int(13);
        if (kind < 3 || kind == 9) {
            ++deaths;
            feesAtRisk += GlobalManager::Instance().entryFee.GetEntryFee();
            Kill();
            if (kind == 9 && !staysHere) {
                ++moves;
                device = 1 - device;
                BeginElsewhere();
            } else {
                Begin();
            }
        } else if (kind == 10) {
            Order("kick");
            // Nobody comes back at once. Nor do the servers go back in time when they begin again.
            Order("wait 1");
            ahead += std::chrono::minutes(1);
        } else if (kind == 11) {
            hasCopy[device] = true;
            CopyStore(NameOfCopy());
        } else if (kind == 12) {
            // Servers that are just beginning would have none either.
            if (ServerWrapper::Instance().Status() == ServerStatus::Connected) fullDisk.emplace();
        } else if (kind < 5) {
            ++serversDeaths;
            Order("stop");
        } else if (kind == 5) {
            Order("hangup");
        } else if (kind == 6) {
            TurnClock(std::chrono::hours(dice.Int(-200, 200)));
        } else {
            const std::string faults[] = {"cut ", "drop ", "lose "};
            constexpr const char* routes[] = {"match3.finish",      "battlePass.claim", "dailyTasks.claim",
                                              "treasureHunt.claim", "league.ackResult", "arcade.serverSync"};
            Order(faults[dice.Int(3)] + routes[dice.Int(6)]);
        }
        DrawTrouble();
    }
    void DrawTrouble() { framesUntilTrouble = 1 + dice.Int(1500); }

    Engine::Random dice;
    int framesUntilTrouble = 0;  // none while this is 0
    int deaths = 0, serversDeaths = 0, moves = 0, copies = 0, gains = 0;
    int device = 0;  // which of the two
    std::array<bool, 2> hasCopy{};
    bool staysHere = false;
    std::optional<FullDisk> fullDisk;
    int feesAtRisk = 0;

    Belongings earned;  // besides prizes
    std::vector<Gain> goodsInPack;
    // By run, fall and milestone; of purchases, by their number.
    std::map<std::tuple<std::string, int, int>, protos::PlayerAwards> promised;
    struct Streak {
        int total = 0, falls = 0;
    };
    std::map<std::string, Streak> streaks;
    int leagues = 0;  // that have ended
};

// More of them, by hand: LOOPRIDE_SEEDS=300 play-tests --gtest_filter=EventEveningTest.*
TEST_F(EventEveningTest, EachPrizeIsPaidOnceWhateverDiesWhenever) {
    const Seeds evenings(3);
    for (int seed = evenings.first; seed <= evenings.last; ++seed) {
        SCOPED_TRACE("evening " + std::to_string(seed));
        Play(seed);
    }
}

}  // namespace
}  // namespace Game
