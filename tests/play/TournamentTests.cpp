#include "game/events/Prizes.h"
#include "game/events/tournament/EndOfContentTournamentManager.h"
#include "protocol/currency.pb.h"
#include "protocol/league.pb.h"
#include "protocol/primitives.pb.h"
#include "protocol/routes/CurrencyRoutes.h"
#include "protocol/routes/EndOfContentRoutes.h"
#include "tests/play/ServedPlay.h"

namespace Game {
namespace {

using Rivoze::Server::Routes::CurrencyRoutes;
using Rivoze::Server::Routes::EndOfContentRoutes;

struct TournamentPlayTest : ServedPlay {
    TournamentPlayTest() {
        hasEvents = true;
        onlyEvent = FeatureNames::Tournament;
    }

    // Each run of the game has its own.
    static EndOfContentTournamentManager& Tournament() { return EndOfContentTournamentManager::Instance(); }
    static const TournamentRound& Round() { return GlobalManager::Instance().round; }

    void GoOn() {
        TryUntil({"press CloseButton", "press ContinueButton", "press CollectButton"}, IsHomeQuiet, "home");
    }
    // Coins that the player's place brings, as they are shown it.
    int Prize() {
        const auto asking = Tournament().LoadLeaderboardFromServer();
        Until([&] { return asking.IsDone(); }, "the ranking");
        const auto ranking = asking.Get();
        for (const protos::LeagueDivisionLeaderboardEntry& place : ranking->entries()) {
            if (place.leaderboard_entry().player_id() != GlobalManager::Instance().playerId) continue;
            protos::PlayerAwards prize;
            *prize.add_awards() = place.reward();
            for (const Gain& gain : ContentsOf(prize)) {
                if (gain.kind == protos::AWARD_COINS) return gain.amount;
            }
        }
        return 0;
    }
    // Before its time, so that nobody comes and takes coins meanwhile.
    void End() {
        protos::SingleInt64 seconds;
        const auto ending = ServerWrapper::Tell(EndOfContentRoutes::EndCurrentTournamentInSeconds, seconds);
        Until([&] { return ending.IsDone(); }, "the end");
        Do("server hangup");
        Until([] { return Tournament().TournamentRewardAvailable(); }, "the prize");
    }
    int ServersCoins() {
        const auto asking = ServerWrapper::Ask(CurrencyRoutes::Get, {});
        Until([&] { return asking.IsDone(); }, "the balance");
        return static_cast<int>(asking.Get()->coins());
    }
};

TEST_F(TournamentPlayTest, TheLastLevelLeadsToRoundsAndEachTournamentPaysOnce) {
    constexpr int lastLevel = 830;
    Begin([](Engine::PreferenceStore& device) {
        PlayLongAgo(device);
        device.Set("matchLevel", lastLevel);
        device.Set("tournamentBegun", 0);
    });
    GoHome();
    GoOn();
    EnterLevel("press CloseButton");
    Do("win");
    Until([] { return Tournament().IsNew(); }, "the tournament");
    GoOn();
    EXPECT_FALSE(Tournament().IsNew()) << "the host has told of it";
    EXPECT_EQ(Player().matchLevel.Get(), lastLevel + 1);
    EXPECT_EQ(Round().number, 1);

    // A week without a round brings nothing but the next one.
    const std::string last = Tournament().Run();
    Do("server event tournament");
    Do("server hangup");
    Until([&] { return Tournament().Run() != last; }, "the next week");
    EXPECT_FALSE(Tournament().TournamentRewardAvailable());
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
    EXPECT_EQ(Tournament().NewPoints(), 0) << "they have flown to their button";
    EXPECT_EQ(Player().matchLevel.Get(), lastLevel + 1);
    EXPECT_EQ(Coins(), withoutRounds) << "rounds bring points instead";

    // It ends. The answer to the claim gets lost.
    const std::string first = Tournament().Run();
    End();
    const int prize = Prize();
    ASSERT_GT(prize, 0);
    Do("server cut endOfContent.collectReward");
    GoOn();
    Until([&] { return Tournament().Run() != first; }, "the next one");
    EXPECT_EQ(Round().number, 1);
    EXPECT_EQ(Coins(), withoutRounds + prize);

    // So does the next one, and the game with it.
    EnterLevel("press CloseButton");
    Do("win");
    Until([] { return Round().number > 1; }, "the next round");
    GoOn();
    End();
    const int both = prize + Prize();
    TryUntil(
        {"press CollectButton"}, [&] { return Coins() > withoutRounds + prize; }, "the gains");
    Kill();
    Begin();
    GoHome();
    GoOn();
    EXPECT_EQ(Round().number, 1);
    EXPECT_EQ(Coins(), withoutRounds + both);
    EXPECT_EQ(ServersCoins(), withoutRounds + both);
}

}  // namespace
}  // namespace Game
