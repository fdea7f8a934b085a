/*
 * Checks the tournaments that players enter once they have won the last level. Ann wins it in the
 * fixture and gets her first tournament; from there a won round brings points, the end of the
 * tournament brings a ranking and pending prizes, and collecting them leads into the next one.
 * Tournaments change by a server command, by requests for developers or by moving the clock,
 * forwards and backwards. The tests compare what the answers say with the player stored on the
 * server.
 */
#include <set>

#include "backend/game/Orders.h"
#include "protocol/drop_zone.pb.h"
#include "protocol/end_of_content.pb.h"
#include "protocol/leaderboard.pb.h"
#include "protocol/primitives.pb.h"
#include "protocol/routes/DropZoneRoutes.h"
#include "protocol/routes/EndOfContentRoutes.h"
#include "protocol/routes/LeaderboardRoutes.h"
#include "tests/backend/GameServerTest.h"

namespace Backend {
namespace {

// The number of the last level in the shipped content. Winning it makes the stored level 831,
// where it stays while rounds are played.
constexpr int lastLevel = 830;

struct TournamentTest : GameServerTest {
    // The player has to have started before Change can put them at the end. The answer to this win
    // is kept as begun and isn't updated later, so tests can compare with the first tournament
    // after others have followed.
    TournamentTest() {
        ann.Start();
        StandBeforeTheEnd("ann");
        ann.StartLevel();
        begun = ann.Win().end_of_content();
    }

    // Only the last level is left.
    void StandBeforeTheEnd(const char* player) {
        Change(player, [](GamePlayer& changed) {
            MoveTo(changed, {Rules().parks.Count(), 0}, Rules().parks);
            changed.matchLevel = lastLevel;
            changed.tickets = 1'000'000;
        });
    }
    // An ASSERT leaves this helper and not the test that calls it, so a failed command shows up as
    // a failure here and the test runs on.
    void LetNextBegin() { ASSERT_EQ(Obey(server, "event tournament"), R"({"ok":true})"); }
    protos::PlayerEndOfContentData WinRound() {
        ann.StartLevel();
        return ann.Win().end_of_content_data();
    }

    TestGame ann{server, "ann"};
    protos::EndOfContentData begun;
};

TEST_F(TournamentTest, TheLastLevelLeadsIntoRoundsThatBringPoints) {
    // Two levels at least are needed, because the fee of the second one is read below.
    ASSERT_GT(begun.tournament().levels_size(), 1);
    EXPECT_EQ(begun.player_data().match_level(), 0);
    EXPECT_EQ(begun.player_data().points(), 0) << "the level that leads there isn't one of its rounds";

    const int coins = Of("ann").coinsOfAWin;
    const protos::PlayerEndOfContentData won = WinRound();
    EXPECT_EQ(won.match_level(), 1);
    EXPECT_EQ(won.points(), 10);
    EXPECT_EQ(Of("ann").fee, Rules().entryFees.GetEntryFee(begun.tournament().levels(0)));
    // The fee shows which level is being played: a win moves on to the second one, and the loss
    // that follows changes neither the place nor the 10 points.
    ann.StartLevel();
    EXPECT_EQ(Of("ann").fee, Rules().entryFees.GetEntryFee(begun.tournament().levels(1)));
    const auto lost = ann.Ask(Match3Routes::Finish, TestGame::End(protos::MATCH3_LOSE)).end_of_content_data();
    EXPECT_EQ(lost.match_level(), 1);
    EXPECT_EQ(lost.points(), 10);
    EXPECT_EQ(Of("ann").matchLevel, lastLevel + 1);
    EXPECT_EQ(Of("ann").coinsOfAWin, coins) << "rounds bring no coins";

    // After the last of them comes the first one again.
    for (int round = 1; round < begun.tournament().levels_size(); ++round) WinRound();
    ann.StartLevel();
    EXPECT_EQ(Of("ann").fee, Rules().entryFees.GetEntryFee(begun.tournament().levels(0)));
}

TEST_F(TournamentTest, ABetMultipliesThePointsOfARound) {
    EXPECT_TRUE(begun.tournament().takes_bets());
    int points = 0;
    // The lost round costs its fee and brings nothing; the won one brings 10 times the bet. The
    // expected points grow inside the check, which evaluates them once: 40, then 50, then 70.
    for (const int bet : {4, 1, 2}) {
        ann.StartLevel(bet);
        EXPECT_EQ(Of("ann").fee, bet * Rules().entryFees.GetEntryFee(begun.tournament().levels(0)));
        ann.Ask(Match3Routes::Finish, TestGame::End(protos::MATCH3_LOSE));
        ann.StartLevel(bet);
        EXPECT_EQ(ann.Win().end_of_content_data().points(), points += 10 * bet);
    }
}

// Bots were weaker when nobody could bet. Who was among them keeps their place, and what it brings.
TEST_F(TournamentTest, AnOlderStoresTournamentGoesOnAsItWas) {
    // The id is read before the next tournament begins, so this is the top score of the one that
    // has just ended. Ann plays no round in it, which lets her go on without collecting anything.
    const auto best = [this] {
        protos::SingleString id;
        id.set_value(ann.Ask(EndOfContentRoutes::Get).tournament().leaderboard_id());
        LetNextBegin();
        return ann.Ask(LeaderboardRoutes::Get, id).entries(0).score();
    };
    constexpr int weaker = 1850, spread = 200;
    // Changes the tournament Ann is in now. The first best() has to lie from 1650 to 2050, and the
    // second, from a tournament begun afterwards, above 2050.
    database.Run("UPDATE tournaments SET bestBot = ? WHERE tenant = 't' AND player = 'ann'", {weaker});
    EXPECT_NEAR(best(), weaker, spread);
    EXPECT_GT(best(), weaker + spread);
}

TEST_F(TournamentTest, PrizesWaitUntilTheyAreCollected) {
    for (int round = 0; round < 3; ++round) WinRound();
    protos::SingleString id;
    id.set_value(begun.tournament().leaderboard_id());
    const protos::Leaderboard ranking = ann.Ask(LeaderboardRoutes::Get, id);
    ASSERT_EQ(ranking.entries_size(), 50);
    std::set<std::string> names;
    for (const protos::LeaderboardEntry& entry : ranking.entries()) names.insert(entry.profile().name());
    EXPECT_EQ(names.size(), 50u) << "nobody competes twice";
    EXPECT_EQ(ranking.entries(0).rank(), 1);
    EXPECT_EQ(ranking.entries(49).rank(), 50);
    // Three rounds at 10 points.
    EXPECT_EQ(ranking.player_entry().score(), 30);

    LetNextBegin();
    // Until the prizes are collected the player stays in the tournament that is over, and rounds
    // won there add nothing to the 30 points.
    EXPECT_EQ(WinRound().points(), 30) << "it is over";
    const protos::EndOfContentData over = ann.Start().player_data().end_of_content();
    EXPECT_EQ(over.tournament().tournament_id(), begun.tournament().tournament_id());
    ASSERT_GT(over.player_data().pending_prizes_size(), 0);
    // A band's min_ranking is the worst place it still rewards, so the first band that reaches the
    // player's place is theirs. With bands down to 1, 3 and 10, say, place 5 gets the third.
    const auto shown = std::ranges::find_if(begun.tournament().prizes(), [&](const auto& band) {
        return over.player_data().ranking() <= band.min_ranking();
    });
    EXPECT_EQ(over.player_data().pending_prizes(0).quantity(), shown->prizes(0).quantity());
    // The game gives them to itself.
    const int coins = Of("ann").coins;
    // Collecting clears the pending prizes and moves on, but leaves the coins stored on the server
    // as they were. Asking once more must not skip a tournament, so the id stays the same.
    const protos::EndOfContentData next = ann.Ask(EndOfContentRoutes::CollectReward);
    EXPECT_EQ(Of("ann").coins, coins);
    EXPECT_NE(next.tournament().tournament_id(), begun.tournament().tournament_id());
    EXPECT_EQ(next.player_data().points(), 0);
    EXPECT_EQ(next.player_data().pending_prizes_size(), 0);
    EXPECT_EQ(ann.Ask(EndOfContentRoutes::CollectReward).tournament().tournament_id(),
              next.tournament().tournament_id());
    EXPECT_FALSE(ann.ErrorOf(LeaderboardRoutes::Get, id).empty()) << "the player competes elsewhere";

    // Whoever hasn't played goes on into the next one.
    LetNextBegin();
    // No round was won in the second tournament, so it leaves no prizes and there is nothing to
    // collect before the third.
    const protos::EndOfContentData third = ann.Ask(EndOfContentRoutes::Get);
    EXPECT_NE(third.tournament().tournament_id(), next.tournament().tournament_id());
    EXPECT_EQ(third.player_data().pending_prizes_size(), 0);
}

TEST_F(TournamentTest, WhoTellsLateOfCollectedPrizesKeepsThoseOfTheNextTournament) {
    protos::SingleString first;
    first.set_value(begun.tournament().tournament_id());
    // The first time, the id names the tournament that has just ended, and its prizes are cleared.
    // The second time the same id is an old one, and the prizes now pending belong to the second
    // tournament, so they have to stay.
    for (const bool isLate : {false, true}) {
        WinRound();
        LetNextBegin();
        EXPECT_GT(ann.Start().player_data().end_of_content().player_data().pending_prizes_size(), 0);
        EXPECT_EQ(ann.Ask(EndOfContentRoutes::CollectReward, first).player_data().pending_prizes_size() > 0,
                  isLate);
    }
}

TEST_F(TournamentTest, OneThatHasntBegunHasNoPrizes) {
    clock.Sleep(std::chrono::days(7));
    const std::string next = ann.Start().player_data().end_of_content().tournament().tournament_id();
    EXPECT_GT(WinRound().points(), 0);
    // Now the tournament Ann has points in lies a week ahead. It isn't running, but it hasn't
    // ended either, so it must not bring prizes. After the next start she is back in the first
    // one, where she has no points.
    clock.SetUtcNow(clock.UtcNow() - std::chrono::days(7));
    EXPECT_EQ(WinRound().pending_prizes_size(), 0);
    const protos::EndOfContentData now = ann.Start().player_data().end_of_content();
    EXPECT_EQ(now.tournament().tournament_id(), begun.tournament().tournament_id());
    EXPECT_EQ(now.player_data().points(), 0);
    EXPECT_NE(now.tournament().tournament_id(), next);

    // Nor is anything lost by a clock that was behind.
    const int points = WinRound().points();
    // One week further back another tournament runs, with 0 points. When the clock returns the
    // points are there again, so they are kept for each tournament and not overwritten by a visit
    // to another.
    clock.SetUtcNow(clock.UtcNow() - std::chrono::days(7));
    EXPECT_EQ(ann.Start().player_data().end_of_content().player_data().points(), 0);
    clock.SetUtcNow(clock.UtcNow() + std::chrono::days(7));
    EXPECT_EQ(ann.Start().player_data().end_of_content().player_data().points(), points);
}

TEST_F(TournamentTest, AClockThatIsBehindForAWhilePromisesNoPrizeAgain) {
    constexpr std::chrono::days week{7};
    WinRound();
    clock.Sleep(week);
    ASSERT_GT(ann.Start().player_data().end_of_content().player_data().pending_prizes_size(), 0);
    ann.Ask(EndOfContentRoutes::CollectReward);
    const int points = WinRound().points();

    // The clock goes back to a week whose prizes are collected already. The first tournament is
    // shown again, but its prizes must not become pending once more, nor may the second one lose
    // its points.
    clock.SetUtcNow(clock.UtcNow() - week);
    EXPECT_EQ(ann.Start().player_data().end_of_content().tournament().tournament_id(),
              begun.tournament().tournament_id());
    clock.SetUtcNow(clock.UtcNow() + week);
    const protos::EndOfContentData now = ann.Start().player_data().end_of_content();
    EXPECT_EQ(now.player_data().pending_prizes_size(), 0);
    EXPECT_EQ(now.player_data().points(), points);
}

TEST_F(TournamentTest, DevelopersEndItAndBeginAnother) {
    WinRound();
    protos::SingleInt64 seconds;
    // Ending it in 0 seconds makes the prizes pending at once, without the clock being moved.
    seconds.set_value(0);
    ann.Ask(EndOfContentRoutes::EndCurrentTournamentInSeconds, seconds);
    EXPECT_GT(ann.Ask(EndOfContentRoutes::Get).player_data().pending_prizes_size(), 0);
    const protos::EndOfContentData next = ann.Ask(EndOfContentRoutes::CollectReward);
    EXPECT_NE(next.tournament().tournament_id(), begun.tournament().tournament_id());
    EXPECT_EQ(next.player_data().points(), 0);

    EXPECT_EQ(WinRound().points(), 10);
    // The player is put into a fresh tournament straight away: the 10 points are gone from view
    // without anything having been collected.
    ann.Ask(EndOfContentRoutes::CreateMoreTournaments);
    EXPECT_EQ(ann.Ask(EndOfContentRoutes::Get).player_data().points(), 0);
}

TEST_F(TournamentTest, WhoHasSomethingToBuildPlaysOnLevelByLevel) {
    // One who came here when levels alone counted plays this one to its end.
    Change("ann", [](GamePlayer& player) { MoveTo(player, {9, 4}, Rules().parks); });
    // Place {9, 4} still has something to build, but the tournament already begun counts on until
    // its prizes are collected. After that there is no other.
    EXPECT_EQ(WinRound().points(), 10);
    LetNextBegin();
    EXPECT_GT(ann.Start().player_data().end_of_content().player_data().pending_prizes_size(), 0);
    EXPECT_FALSE(ann.Ask(EndOfContentRoutes::CollectReward).has_tournament());
    EXPECT_EQ(WinRound().ranking(), 0);
    // The last level made it 831, the tournament's round added nothing, and the win after it
    // counts as a level again: 832. Below, at {10, 0}, a tournament is back and the number stands
    // still.
    EXPECT_EQ(Of("ann").matchLevel, lastLevel + 2);

    Change("ann", [](GamePlayer& player) { MoveTo(player, {10, 0}, Rules().parks); });
    EXPECT_TRUE(ann.Ask(EndOfContentRoutes::Get).has_tournament());
    WinRound();
    EXPECT_EQ(Of("ann").matchLevel, lastLevel + 2);
}

TEST_F(TournamentTest, TheDropZoneRestsOnceTheLastLevelHasCountedThere) {
    ASSERT_EQ(Obey(server, "event drop-zone"), R"({"ok":true})");
    // Ann has won the last level before the event begins, so it offers her no milestones.
    EXPECT_EQ(ann.Ask(DropZoneRoutes::GetEvent).rewarding_milestones_size(), 0);
    TestGame ben(server, "ben");
    ben.Start();
    StandBeforeTheEnd("ben");
    // Ben asks for the event while the last level is still before him, so that win counts for his
    // streak. The next one is a round of the tournament, and the answer says nothing of the drop
    // zone.
    ben.Ask(DropZoneRoutes::GetEvent);
    ben.StartLevel();
    EXPECT_EQ(ben.Win().drop_zone_data().streak(), 1);
    ben.StartLevel();
    EXPECT_FALSE(ben.Win().has_drop_zone_data());
}

}  // namespace
}  // namespace Backend
