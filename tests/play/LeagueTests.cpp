#include "engine/core/Clock.h"
#include "game/events/league/LeaguesManager.h"
#include "game/server/Prizes.h"
#include "game/store/Shop.h"
#include "game/store/StoreBonusManager.h"
#include "game/store/StoreControlBase.h"
#include "protocol/currency.pb.h"
#include "protocol/primitives.pb.h"
#include "protocol/routes/CurrencyRoutes.h"
#include "protocol/routes/LeagueRoutes.h"
#include "tests/play/ServedPlay.h"

namespace Game {
namespace {

using Rivoze::Server::Routes::CurrencyRoutes;
using Rivoze::Server::Routes::LeagueRoutes;

struct LeaguePlayTest : ServedPlay {
    LeaguePlayTest() {
        hasEvents = true;
        onlyEvent = FeatureNames::Leagues;
    }

    // Each run of the game has its own.
    static LeaguesManager& Leagues() { return LeaguesManager::Instance(); }
    static int CoinsIn(const protos::PlayerAward& award) {
        protos::PlayerAwards prize;
        *prize.add_awards() = award;
        int coins = 0;
        for (const Gain& gain : ContentsOf(prize))
            coins += gain.kind == protos::AWARD_COINS ? gain.amount : 0;
        return coins;
    }

    void LetNextBegin() {
        const std::string before = Leagues().Run();
        Do("server event league");
        Do("server hangup");
        Until([&] { return Leagues().Run() != before || Leagues().IsFinalStandingReady(); }, "the next week");
    }
    bool Shows(const char* dialog) { return Do("state")["dialogs"].dump().find(dialog) != std::string::npos; }
    // Until the week's results have been seen, if there are any.
    void GoOn() {
        const auto isOver = [] {
            return IsHomeQuiet() && Leagues().Status() == protos::LEAGUE_STATUS_ONGOING;
        };
        TryUntil({"press CloseButton", "press ContinueButton", "press CollectButton"}, isOver, "home");
    }
    // As if the player had won so much.
    void SetScore(int points) {
        protos::SingleInt64 score;
        score.set_value(points);
        const auto telling = ServerWrapper::Tell(LeagueRoutes::SetScore, score);
        Until([&] { return telling.IsDone(); }, "the score");
    }
    // What the place of the player brings, as they are shown it.
    int Prize() {
        Leagues().UpdateLeagueLeaderboard();
        Until([] { return Leagues().LeagueDivisionLeaderboard().has_player_entry(); }, "the ranking");
        return CoinsIn(Leagues().LeagueDivisionLeaderboard().player_entry().reward());
    }
    static int TicketsInShop() {
        return StoreBonusManager::Instance().AmountFor(protos::AWARD_TICKETS, 1'000);
    }
    int ServersCoins() {
        const auto asking = ServerWrapper::Ask(CurrencyRoutes::Get, {});
        Until([&] { return asking.IsDone(); }, "the balance");
        return static_cast<int>(asking.Get()->coins());
    }
};

TEST_F(LeaguePlayTest, ThePlayerRisesIsPaidOnceAndFallsAgain) {
    Begin(PlayLongAgo);
    GoHome();
    LetNextBegin();
    GoOn();
    EXPECT_EQ(Leagues().PlayerLeagueData().division(), protos::LEAGUE_DIVISION_BEGINNER);

    EnterLevel("press CloseButton");
    Do("win");
    Until([] { return Leagues().PlayerLeagueData().score() == 10; }, "the points");
    GoOn();
    EXPECT_EQ(Leagues().NewPoints(), 0) << "they have flown to the tab";

    // The week is won. The answer that pays for it gets lost, and the game ends.
    SetScore(100'000);
    const int prize = Prize(), inShop = TicketsInShop();
    ASSERT_GT(prize, 0);
    LetNextBegin();
    // Neighbours may have come by in such a week.
    int before = Player().coins.Get();
    Do("server cut league.ackResult");
    TryUntil(
        {"press ContinueButton", "press GotItButton"}, [] { return !Leagues().IsFinalStandingReady(); },
        "the answer");
    // The servers go on in that week.
    ahead = TimeUntil("league") + std::chrono::days(7);
    Kill();
    Begin();
    GoHome();
    // It ends once more while the player is about to see how they rise.
    TryUntil(
        {"press CloseButton", "press ContinueButton"}, [&] { return Shows("Ladder"); }, "the ladder");
    Kill();
    Begin();
    GoHome();
    TryUntil(
        {"press CloseButton"}, [&] { return Shows("Promotion"); }, "the division");
    GoOn();
    EXPECT_EQ(Player().coins.Get(), before + prize);
    EXPECT_EQ(ServersCoins(), before + prize);
    EXPECT_EQ(Leagues().PlayerLeagueData().division(), protos::LEAGUE_DIVISION_INTERMEDIATE_1);
    EXPECT_EQ(TicketsInShop(), inShop * 102 / 100);

    // What is paid now takes its time.
    Until([] { return Shop::Instance().IsReady(); }, "the shop");
    const StoreProduct pack(*Shop::Instance().Find("tickets_2"));
    Do("service billing next pending");
    const auto buying = StoreControlBase::Buy(pack, "test");
    GoOnUntil([&] { return buying.IsDone(); }, "the end of the purchase", {"press CloseButton"});

    // A week in which others have done more leads back, and brings nothing.
    SetScore(5);
    LetNextBegin();
    before = Player().coins.Get();
    GoOn();
    EXPECT_EQ(Leagues().PlayerLeagueData().division(), protos::LEAGUE_DIVISION_BEGINNER);
    EXPECT_EQ(Leagues().Status(), protos::LEAGUE_STATUS_ONGOING);
    EXPECT_EQ(Player().coins.Get(), before);
    EXPECT_EQ(ServersCoins(), before);

    const int tickets = Player().tickets.Get();
    Do("service billing complete");
    GoOnUntil([&] { return Player().tickets.Get() > tickets; }, "what was paid", {"press CloseButton"});
    EXPECT_EQ(Player().tickets.Get(), tickets + pack.currencies.front().amount) << "as it was shown";
}

TEST_F(LeaguePlayTest, NobodyIsTooQuickForTheNextLeague) {
    Begin(PlayLongAgo);
    GoHome();
    LetNextBegin();
    GoOn();
    SetScore(10);
    // It ends during a level, and the next one begins while coins still fly.
    EnterLevel("press CloseButton");
    LetNextBegin();
    Do("win");
    TryUntil(
        {"press ContinueButton", "press LevelButton"}, [this] { return Shows("Results"); }, "the results");
}

TEST_F(LeaguePlayTest, WhoWaitsForTheResultsSeesTheNextLeagueThoughTheServersClockIsBehind) {
    Begin(PlayLongAgo);
    GoHome();
    LetNextBegin();
    GoOn();
    // The last minute of the week.
    Do("server wait 10079");
    Do("server hangup");
    const auto isToldSo = [] {
        return Leagues().EndsAt() < Engine::Clock::Current().UtcNow() + std::chrono::minutes(2);
    };
    Until(isToldSo, "the last minute");
    GoOn();
    TryUntil(
        {"press CloseButton", "press Leagues"}, [this] { return Do("state")["page"] == "Leagues"; },
        "the ranking");
    Do("step 80");
    Do("ask currency.get");
    EXPECT_EQ(Leagues().Status(), protos::LEAGUE_STATUS_CALCULATING_RESULTS);
    const std::string before = Leagues().Run();
    Do("server wait 2");
    // Somebody may visit the park, which is shown then.
    TryUntil(
        {"press CloseButton", "press Leagues"}, [&] { return Leagues().Run() != before; }, "the next week");
}

}  // namespace
}  // namespace Game
