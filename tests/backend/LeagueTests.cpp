/*
 * Tests the weekly league: how points are earned, how a division is left, what is paid, and what
 * happens when the server's clock jumps. A player enters a league, gathers points by playing or
 * has them set outright, and the league ends by an order, by a developer's request or by time
 * passing. AckResult then settles it, pays the prize and leads into the next one. That order of
 * calls runs through the tests, and the fixture's End goes through all of it.
 */
#include "backend/game/Orders.h"
#include "protocol/attack.pb.h"
#include "protocol/incentive.pb.h"
#include "protocol/league.pb.h"
#include "protocol/primitives.pb.h"
#include "protocol/routes/AccountRoutes.h"
#include "protocol/routes/AttackRoutes.h"
#include "protocol/routes/IncentiveRoutes.h"
#include "protocol/routes/LeagueRoutes.h"
#include "tests/backend/GameServerTest.h"

namespace Backend {
namespace {

struct LeagueTest : GameServerTest {
    // The level is raised after Start, so the player isn't in a league yet when a test begins. The
    // first test relies on this when it finds an empty league id.
    LeagueTest() {
        ann.Start();
        Change("ann", [](GamePlayer& player) { player.matchLevel = 40; });
        LetBegin();
    }

    // The order begins a new league and thereby ends the one that is running, which is why tests
    // also use it to finish one. ASSERT_EQ needs a function that returns void, and a failure
    // leaves only this function, not the test.
    void LetBegin() { ASSERT_EQ(Obey(server, "event league"), R"({"ok":true})"); }
    void SetScore(std::int64_t points) {
        protos::SingleInt64 score;
        score.set_value(points);
        ann.Ask(LeagueRoutes::SetScore, score);
    }
    // Plays a league to its end, with so many points.
    protos::LeagueAckFinishResponse End(int points) {
        // The player may not be in a league yet, so Get comes before the points are set. LetBegin
        // then closes that league, and only after this does AckResult have something to settle.
        ann.Ask(LeagueRoutes::Get);
        SetScore(points);
        LetBegin();
        return ann.Ask(LeagueRoutes::AckResult);
    }
    // Chests can hold further awards, so this adds up all levels. A chest with 500 coins and 3
    // tickets gives 500. An award without content ends the recursion, as its list is empty.
    static std::int64_t CoinsIn(const protos::PlayerAward& award) {
        std::int64_t coins = award.type() == protos::AWARD_COINS ? award.quantity() : 0;
        for (const protos::PlayerAward& inside : award.chest_data().content()) coins += CoinsIn(inside);
        return coins;
    }

    TestGame ann{server, "ann"};
};

TEST_F(LeagueTest, PointsComeFromWinsHitsAndRaids) {
    ann.StartLevel();
    EXPECT_TRUE(ann.Win().league_data().league_id().empty()) << "nobody enters in the middle of a level";
    const protos::PlayerLeagueData begun = ann.Start().player_data().league();
    EXPECT_EQ(begun.division(), protos::LEAGUE_DIVISION_BEGINNER);
    EXPECT_EQ(begun.status(), protos::LEAGUE_STATUS_ONGOING);
    EXPECT_EQ(begun.rank(), 1) << "of equals the player comes first";

    ann.StartLevel(4);
    EXPECT_EQ(ann.Win().league_data().score(), 10) << "whatever the bet";
    ann.StartLevel();
    // The score rises by 15 here: 10 for the win, as above, and 5 for the raid. The lost level
    // after it adds nothing.
    EXPECT_EQ(ann.Win({.raid = 200}).league_data().score(), 25);
    ann.StartLevel();
    EXPECT_EQ(ann.Ask(Match3Routes::Finish, TestGame::End(protos::MATCH3_LOSE)).league_data().score(), 25);

    // The player's league ends with 25 points before the next level is won. That win must not be
    // added to it, and the status shows that the result waits to be acknowledged.
    LetBegin();
    ann.StartLevel();
    const protos::PlayerLeagueData over = ann.Win().league_data();
    EXPECT_EQ(over.score(), 25) << "it has ended";
    EXPECT_EQ(over.status(), protos::LEAGUE_STATUS_FINISHED);
}

// Only developers win that quickly.
TEST_F(LeagueTest, WhatNobodyPlayedIsntCounted) {
    // A second server on the same database, with rules as they are by default, so Change reaches
    // its players too.
    GameServer strict{database, Rules()};
    TestGame ben(strict, "ben");
    ben.Start();
    Change("ben", [](GamePlayer& player) { player.matchLevel = 40; });
    ben.Start();
    // Gives the score after the win and the score after an attack that follows it. A level won in
    // 3 seconds leaves both at 0, in spite of the hits and raids it reports. After 30 seconds the
    // first is above 0 and the second is higher still.
    const auto play = [&](std::chrono::seconds duration) {
        ben.StartLevel();
        clock.Sleep(duration);
        const auto score = ben.Win({.attack = 5'000, .raid = 5'000}).league_data().score();
        // The first one always hits.
        Change("ben", [](GamePlayer& player) { player.hasAttacked = false; });
        ben.Ask(AttackRoutes::Attack);
        return std::pair(score, ben.Ask(LeagueRoutes::Get).score());
    };
    EXPECT_EQ(play(std::chrono::seconds(3)), std::pair(0L, 0L));
    const auto [won, hit] = play(std::chrono::seconds(30));
    EXPECT_GT(won, 0);
    EXPECT_GT(hit, won);
    ben.StartLevel();
    // One level was begun, but its loss is reported three times, with hits and raids, and an
    // attack follows each report. None of it may move the score.
    for (int again = 0; again < 3; ++again) {
        ben.Ask(Match3Routes::Finish, TestGame::End(protos::MATCH3_LOSE, {.attack = 5'000, .raid = 5'000}));
        ben.Ask(AttackRoutes::Attack);
    }
    EXPECT_EQ(ben.Ask(LeagueRoutes::Get).score(), hit);
}

TEST_F(LeagueTest, TheFirstRiseAndTheLastFall) {
    const protos::LeagueAckFinishResponse won = End(100'000);
    EXPECT_EQ(won.final_result(), protos::LEAGUE_RESULT_PROMOTED);
    EXPECT_EQ(won.collected_reward().type(), protos::AWARD_CHEST);
    EXPECT_EQ(won.new_player_data().division(), protos::LEAGUE_DIVISION_INTERMEDIATE_1);
    EXPECT_EQ(won.new_player_data().score(), 0);
    const protos::LeagueDivisionLeaderboard& next = won.new_leaderboard();
    ASSERT_EQ(next.entries_size(), 15);
    // Entries count from 0: the third place still rises, the fourth stays, and the thirteenth of
    // fifteen falls.
    EXPECT_EQ(next.entries(2).result(), protos::LEAGUE_RESULT_PROMOTED);
    EXPECT_EQ(next.entries(3).result(), protos::LEAGUE_RESULT_STAYED);
    EXPECT_EQ(next.entries(12).result(), protos::LEAGUE_RESULT_DEMOTED);
    std::set<std::string> names;
    // A set drops duplicates, so 15 names in it mean that no two entries share one.
    for (const auto& entry : next.entries()) names.insert(entry.leaderboard_entry().profile().name());
    EXPECT_EQ(names.size(), 15u);

    // Five points are too few for the division just reached, so the player falls back and gets
    // nothing. The same five points in the lowest division let them stay.
    const protos::LeagueAckFinishResponse lost = End(5);
    EXPECT_EQ(lost.final_result(), protos::LEAGUE_RESULT_DEMOTED);
    EXPECT_EQ(lost.collected_reward().quantity(), 0);
    EXPECT_EQ(lost.new_player_data().division(), protos::LEAGUE_DIVISION_BEGINNER);
    EXPECT_EQ(End(5).final_result(), protos::LEAGUE_RESULT_STAYED) << "nobody falls out of the first";
}

TEST_F(LeagueTest, ThePrizeIsPaidOnceAndAsItWasShown) {
    Change("ann", [](GamePlayer& player) { player.coinsOfAWin = 2'000; });
    ann.Ask(LeagueRoutes::Get);
    EXPECT_EQ(ann.ErrorOf(LeagueRoutes::AckResult), "NUR-400 error: refused") << "it goes on";
    SetScore(100'000);
    const protos::LeagueDivisionLeaderboardEntry shown =
        ann.Ask(LeagueRoutes::GetDivisionLeaderboard).player_entry();
    EXPECT_EQ(CoinsIn(shown.reward()), 20'000) << "twice what the table says";
    // The prize was shown as 20,000 for wins worth 2,000. Worked out anew at payment, in the same
    // proportion, it would be 90,000, so this change shows that the promised amount is kept.
    Change("ann", [](GamePlayer& player) { player.coinsOfAWin = 9'000; });

    clock.Sleep(std::chrono::days(30));
    EXPECT_EQ(ann.Start().player_data().league().status(), protos::LEAGUE_STATUS_FINISHED);
    const int before = Of("ann").coins;
    // Both requests carry the same number, 7, and so count as one that was sent again. The second
    // must get an equal answer, and the coins may rise only once.
    const protos::LeagueAckFinishResponse answer = ann.Ask(LeagueRoutes::AckResult, {}, 7);
    EXPECT_EQ(CoinsIn(answer.collected_reward()), 20'000);
    EXPECT_EQ(Protocol::ToJson(ann.Ask(LeagueRoutes::AckResult, {}, 7)), Protocol::ToJson(answer))
        << "the first answer was lost";
    EXPECT_EQ(Of("ann").coins, before + 20'000);
}

TEST_F(LeagueTest, WhoeverHasBuiltEverythingWinsTicketsInPlaceOfCoins) {
    // The position is one past the last park, so nothing is left to build.
    Change("ann", [](GamePlayer& player) { MoveTo(player, {Rules().parks.Count(), 0}, Rules().parks); });
    ann.Ask(LeagueRoutes::Get);
    SetScore(100'000);
    const protos::PlayerAward shown = ann.Ask(LeagueRoutes::GetDivisionLeaderboard).player_entry().reward();
    EXPECT_EQ(CoinsIn(shown), 0);
    std::vector<std::int64_t> tickets;
    for (const protos::PlayerAward& inside : shown.chest_data().content())
        if (inside.type() == protos::AWARD_TICKETS) tickets.push_back(inside.quantity());
    // This has to be an ASSERT, because front() below needs an element.
    ASSERT_EQ(tickets.size(), 1u) << "those of the table are among them";

    LetBegin();
    const int before = Of("ann").tickets;
    ann.Ask(LeagueRoutes::AckResult);
    EXPECT_EQ(Of("ann").tickets, before + tickets.front());
}

TEST_F(LeagueTest, WhatWasWonWaitsForTwoYearsThoughOthersGoOn) {
    TestGame ben(server, "ben");
    ben.Start();
    Change("ben", [](GamePlayer& player) { player.matchLevel = 40; });
    ann.Ask(LeagueRoutes::Get);
    SetScore(100'000);
    // Asking every week as another player keeps the leagues moving on the server, 104 times in two
    // years of 52 weeks. The finished league of the first player has to survive all of them.
    for (int week = 0; week < 104; ++week) {
        clock.Sleep(std::chrono::days(7));
        ben.Ask(LeagueRoutes::Get);
    }
    EXPECT_EQ(ann.Start().player_data().league().status(), protos::LEAGUE_STATUS_FINISHED);
    EXPECT_EQ(ann.Ask(LeagueRoutes::AckResult).final_result(), protos::LEAGUE_RESULT_PROMOTED);
}

TEST_F(LeagueTest, WhoEarnedNothingGoesStraightOn) {
    const std::string first = ann.Ask(LeagueRoutes::Get).league_id();
    // No points were set, so the next start shows a new, ongoing league at once. With points it
    // would remain finished until AckResult.
    LetBegin();
    const protos::PlayerLeagueData next = ann.Start().player_data().league();
    EXPECT_NE(next.league_id(), first);
    EXPECT_EQ(next.status(), protos::LEAGUE_STATUS_ONGOING);
}

TEST_F(LeagueTest, HigherDivisionsRaiseFreeTickets) {
    ann.Ask(LeagueRoutes::Get);
    EXPECT_EQ(ann.Ask(IncentiveRoutes::CollectHourlyBonus).league_extra_tickets(), 0);
    End(100'000);
    const protos::CollectHourlyBonusResponse tickets = ann.Ask(IncentiveRoutes::CollectHourlyBonus);
    EXPECT_FLOAT_EQ(tickets.league_percentage_bonus(), 0.02f);
    // Two percent is a fiftieth. The division is between integers and drops the remainder: a base
    // of 1,020 would give 20.
    EXPECT_EQ(tickets.league_extra_tickets(), tickets.base_bonus() / 50);
    EXPECT_EQ(tickets.received_tickets(), tickets.base_bonus() + tickets.park_bonus() +
                                              tickets.streak_extra_tickets() +
                                              tickets.league_extra_tickets());
}

TEST_F(LeagueTest, NobodyLosesAPlaceBecauseSomebodyElseLeaves) {
    TestGame ben(server, "ben");
    ben.Start();
    Change("ben", [](GamePlayer& player) { player.matchLevel = 40; });
    for (TestGame* game : {&ann, &ben}) game->Ask(LeagueRoutes::Get);
    // By now each bot has more than the two.
    clock.Sleep(std::chrono::days(6));
    const int before = ann.Ask(LeagueRoutes::Get).rank();
    ben.Ask(AccountRoutes::Delete);
    EXPECT_EQ(ann.Ask(LeagueRoutes::Get).rank(), before);
    // The place stays empty, which leaves 14 of 15. A bot put into it would have more points than
    // this player by now and push them down by one.
    EXPECT_EQ(ann.Ask(LeagueRoutes::GetDivisionLeaderboard).entries_size(), 14);
}

TEST_F(LeagueTest, AClockThatIsWrongForAWhileWinsNothingTwice) {
    constexpr std::chrono::days week{7};
    const std::string present = ann.Ask(LeagueRoutes::Get).league_id();
    SetScore(100'000);
    // The first league is paid in the second week, and points are set in the league of that week
    // too. Going back then makes the paid league the present one again.
    clock.Sleep(week);
    EXPECT_EQ(ann.Ask(LeagueRoutes::AckResult).final_result(), protos::LEAGUE_RESULT_PROMOTED);
    SetScore(100'000);

    // It is right again. The league that the player is in hasn't begun, and the present one was paid.
    clock.SetUtcNow(clock.UtcNow() - week);
    EXPECT_EQ(ann.ErrorOf(LeagueRoutes::AckResult), "NUR-400 error: refused");
    ann.StartLevel();
    EXPECT_EQ(ann.Win().league_data().status(), protos::LEAGUE_STATUS_ONGOING);
    // This start leads back to the league already paid. It begins there with 0 points instead of
    // 100,000 and its entry has no reward, so the same week can't be won a second time.
    const protos::PlayerLeagueData now = ann.Start().player_data().league();
    EXPECT_EQ(now.league_id(), present);
    EXPECT_EQ(now.status(), protos::LEAGUE_STATUS_ONGOING);
    EXPECT_EQ(now.score(), 0);
    EXPECT_FALSE(ann.Ask(LeagueRoutes::GetDivisionLeaderboard).player_entry().has_reward())
        << "nor does it promise anything";
}

// As where another system on the machine leaves its clock some hours behind, and a new week has just begun,
// or where its battery is empty.
TEST_F(LeagueTest, AClockThatIsBehindForAWhileCostsNothing) {
    for (const int weeks : {1, 2, 60}) {
        const std::chrono::days behind{7 * weeks};
        // Every pass first finishes a league, so that the 500 points below go into a fresh one.
        End(100'000);
        const protos::PlayerLeagueData before = ann.Ask(LeagueRoutes::Get);
        SetScore(500);
        clock.SetUtcNow(clock.UtcNow() - behind);
        // With the clock behind, the player is moved to another league and can earn points there.
        // The league with the 500 points has to be kept meanwhile.
        EXPECT_NE(ann.Start().player_data().league().league_id(), before.league_id());
        ann.StartLevel();
        EXPECT_GT(ann.Win().league_data().score(), 0);

        // Once the clock is right, the earlier league returns with its division and exactly 500
        // points. What was won in between isn't added to it.
        clock.SetUtcNow(clock.UtcNow() + behind);
        const protos::PlayerLeagueData now = ann.Ask(LeagueRoutes::Get);
        EXPECT_EQ(now.league_id(), before.league_id()) << weeks;
        EXPECT_EQ(now.division(), before.division());
        EXPECT_EQ(now.score(), 500);
        LetBegin();
        EXPECT_NE(ann.Ask(LeagueRoutes::AckResult).collected_reward().quantity(), 0) << "all of it counts";
    }
}

// A clock leads back to a week that had brought them nothing, and so may still bring something.
TEST_F(LeagueTest, NobodyFallsByAWeekThatWasOver) {
    constexpr std::chrono::days week{7};
    End(100'000);
    // A whole week passes in which the player doesn't take part. That is the week the clock goes
    // back to below, and nothing was paid for it.
    clock.Sleep(week);
    const protos::PlayerLeagueData before = ann.Ask(LeagueRoutes::Get);
    SetScore(500);
    clock.SetUtcNow(clock.UtcNow() - week);
    ann.Start();
    ann.StartLevel();
    ann.Win();

    clock.SetUtcNow(clock.UtcNow() + week);
    // A single win is a low score in this division, where five points meant a fall in an earlier
    // test. As the week had been over before, the result is to stay, and the league with 500
    // points is taken up again after it.
    EXPECT_EQ(ann.Ask(LeagueRoutes::AckResult).final_result(), protos::LEAGUE_RESULT_STAYED);
    const protos::PlayerLeagueData now = ann.Ask(LeagueRoutes::Get);
    EXPECT_EQ(now.league_id(), before.league_id());
    EXPECT_EQ(now.division(), before.division());
    EXPECT_EQ(now.score(), 500);
}

TEST_F(LeagueTest, DevelopersEndIt) {
    ann.Ask(LeagueRoutes::Get);
    SetScore(100'000);
    // Cycle ends the league by a request of the game itself, without the server's order that
    // LetBegin uses.
    ann.Ask(LeagueRoutes::Cycle);
    EXPECT_EQ(ann.Ask(LeagueRoutes::Get).status(), protos::LEAGUE_STATUS_FINISHED);
    EXPECT_EQ(ann.Ask(LeagueRoutes::AckResult).new_player_data().status(), protos::LEAGUE_STATUS_ONGOING);

    // The next one, too, and again there is everything to win or lose.
    SetScore(5);
    ann.Ask(LeagueRoutes::Cycle);
    // The first AckResult already led into a new league, so no Get is needed before points are set
    // again. That league counts in full: five points make the player fall from the division just
    // won.
    EXPECT_EQ(ann.Ask(LeagueRoutes::AckResult).final_result(), protos::LEAGUE_RESULT_DEMOTED);
}

}  // namespace
}  // namespace Backend
