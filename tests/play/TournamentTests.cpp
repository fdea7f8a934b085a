#include "game/events/tournament/Tournament.h"
#include "game/park/Park.h"
#include "game/server/Referee.h"
#include "localization/Localizer.h"
#include "protocol/league.pb.h"
#include "protocol/primitives.pb.h"
#include "protocol/routes/EndOfContentRoutes.h"
#include "tests/play/Belongings.h"
#include "tests/play/ServedPlay.h"

namespace Game {
namespace {

using Rivoze::Server::Routes::EndOfContentRoutes;

struct TournamentPlayTest : ServedPlay {
    TournamentPlayTest() {
        hasEvents = true;
        onlyEvent = FeatureNames::Tournament;
    }

    // Each run of the game has its own.
    static Tournament& Contest() { return Tournament::Instance(); }
    static const TournamentRound& Round() { return GlobalManager::Instance().round; }

    void GoOn() {
        TryUntil({"press CloseButton", "press ContinueButton", "press CollectButton"}, IsHomeQuiet, "home");
    }
    // What the player will have with the prize for their place, as they are shown it.
    Belongings WithPrize() {
        const auto asking = Contest().LoadLeaderboardFromServer();
        Until([&] { return asking.IsDone(); }, "the ranking");
        const auto ranking = asking.Get();
        Belongings all = Belongings::Now();
        for (const protos::LeagueDivisionLeaderboardEntry& place : ranking->entries()) {
            if (place.leaderboard_entry().player_id() == GlobalManager::Instance().playerId)
                all += place.reward();
        }
        EXPECT_NE(all, Belongings::Now()) << "there is a prize";
        return all;
    }
    // Before its time.
    void End() {
        protos::SingleInt64 seconds;
        const auto ending = ServerWrapper::Tell(EndOfContentRoutes::EndCurrentTournamentInSeconds, seconds);
        Until([&] { return ending.IsDone(); }, "the end");
        Do("server hangup");
        Until([] { return Contest().TournamentRewardAvailable(); }, "the prize");
    }
};

TEST_F(TournamentPlayTest, LastLevelAndLastStageLeadToRoundsAndEachTournamentPaysOnce) {
    constexpr int lastLevel = 830, lastPark = 9, lastSection = 4;
    Begin([](Engine::PreferenceStore& device) {
        PlayLongAgo(device);
        device.Set("matchLevel", lastLevel);
        device.Set("coins", 1'000'000);
        device.Set("parkLevel", lastPark);
        device.Set("sectionLevel", lastSection);
        device.Set("buildStates", R"([{"buildLevel":5},{"buildLevel":5},{"buildLevel":5},)"
                                  R"({"buildLevel":5},{"buildLevel":4}])");
        device.Set("tournamentBegun", 0);
    });
    GoHome();
    GoOn();
    EnterLevel("press CloseButton");
    Do("win");
    GoOn();
    EXPECT_FALSE(Contest().IsOn()) << "something is left to build";
    // So levels go on.
    EnterLevel("press CloseButton");
    Do("win");
    GoOn();
    EXPECT_EQ(Player().matchLevel.Get(), lastLevel + 2);
    TryUntil(
        {"press Build", "press BuildButton"}, [] { return Park::Instance().IsSectionCompleted(); },
        "the last stage");
    TryUntil(
        {"press Chest", "press CollectButton"}, [] { return Contest().IsOn(); }, "the tournament");
    GoOn();
    EXPECT_FALSE(Contest().IsNew()) << "the host has told of it";
    EXPECT_EQ(Round().number, 1);

    // The others play on while somebody looks at the list.
    Do("dialog events/tournament/Ranking");
    Engine::Json places;
    Until([&] { return (places = Do("texts")).dump().find("You") != std::string::npos; }, "the list");
    Do("server wait 600");
    Until([&] { return Do("texts") != places; }, "others' points");
    GoOn();

    // A week without a round brings nothing but the next one.
    const std::string last = Contest().Run();
    Do("server event tournament");
    Do("server hangup");
    Until([&] { return Contest().Run() != last; }, "the next week");
    EXPECT_FALSE(Contest().TournamentRewardAvailable());
    GoOn();

    // The answer to a round that was won gets lost, and it counts once all the same.
    const int withoutRounds = Coins();
    Do("server cut match3.finish");
    EnterLevel("press CloseButton");
    Do("win");
    Until([] { return Round().number > 1; }, "the next round");
    GoOn();
    EXPECT_EQ(Round().number, 2);
    EXPECT_EQ(Round().points, 10);
    EXPECT_EQ(Contest().NewPoints(), 0) << "they have flown to their button";
    EXPECT_EQ(Player().matchLevel.Get(), lastLevel + 2);
    EXPECT_EQ(Coins(), withoutRounds) << "rounds bring points instead";

    // It ends during a round, which is won and doesn't count. The answer to the claim gets lost.
    const std::string first = Contest().Run();
    EnterLevel("press CloseButton");
    End();
    Do("win");
    const std::string title = Vuderaz::Localization::Localizer::Localize("round_number_won", 2);
    Until([&] { return Do("texts").dump().find(title) != title.npos; }, title);
    const Belongings withFirst = WithPrize();
    // The player is in a hurry.
    const auto isTold = [&] { return Do("state")["dialogs"].dump().find("Ranking") != std::string::npos; };
    TryUntil({"press ContinueButton", "press LevelButton"}, isTold, "the results");
    Do("server cut endOfContent.collectReward");
    GoOn();
    Until([&] { return Contest().Run() != first; }, "the next one");
    EXPECT_EQ(Round().number, 1);
    EXPECT_EQ(Belongings::Now(), withFirst);

    // So does the next one, and the game with it. The player has bet there.
    constexpr int highestBet = 3;
    Player().lastBet.Set(highestBet);
    EnterLevel("press CloseButton");
    Do("win");
    Until([] { return Round().number > 1; }, "the next round");
    EXPECT_EQ(Round().points, 40);
    GoOn();
    End();
    const Belongings withSecond = WithPrize();
    TryUntil(
        {"press CollectButton"}, [&] { return Belongings::Now() == withSecond; }, "the gains");
    Kill();
    Begin();
    GoHome();
    GoOn();
    EXPECT_EQ(Round().number, 1);
    EXPECT_EQ(Belongings::Now(), withSecond);
    for (const Engine::Json& kind : Do("balances")) EXPECT_EQ(kind["game"], kind["server"]) << kind;

    // The game ends while a won round is celebrated, and the next run has no servers to count it.
    EnterLevel("press CloseButton");
    Referee::Instance().SecureWin({.isWon = true, .bet = 4});
    Do("step 0.02");
    Kill();
    BeginAlone();
    GoHome();
    Begin();
    GoHome();
    GoOn();
    EXPECT_EQ(Round().number, 2);
    EXPECT_EQ(Round().points, 40);
}

}  // namespace
}  // namespace Game
