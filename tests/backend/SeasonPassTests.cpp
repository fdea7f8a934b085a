/*
 * Takes a player through seasons of the battle pass: winning levels for points, claiming prizes,
 * buying the pass and moving on to the next season. Get and Start enter the player into the
 * running season, and until then their points and claims belong to the one before. The tests begin
 * seasons by order, by developers' requests or by moving the clock. Most checks ask the server
 * again after a change, so they see what it has kept and not just what it answered.
 */
#include "backend/game/Orders.h"
#include "protocol/battle_pass.pb.h"
#include "protocol/incentive.pb.h"
#include "protocol/primitives.pb.h"
#include "protocol/routes/BattlePassRoutes.h"
#include "protocol/routes/IncentiveRoutes.h"
#include "tests/backend/GameServerTest.h"

namespace Backend {
namespace {

struct SeasonPassTest : GameServerTest {
    // The player starts while their level is still low and is raised afterwards. That start
    // doesn't enter them, so the first test can show a level that counts for nothing.
    SeasonPassTest() {
        LetBegin();
        ann.Start();
        Change("ann", [](GamePlayer& player) { player.matchLevel = 43; });
    }

    void LetBegin() { ASSERT_EQ(Obey(server, "event season-pass"), R"({"ok":true})"); }
    // Gives the points that the player has after the level, not those that it brought: a lost
    // level after a first win still gives 10.
    std::int64_t Play(protos::Match3Result result = protos::MATCH3_WIN) {
        ann.StartLevel();
        return ann.Ask(Match3Routes::Finish, TestGame::End(result)).new_battle_pass_points();
    }
    // Sets the points directly, which spares a test the nine wins that 90 points take.
    void SetPoints(int points) {
        protos::SingleInt32 wanted;
        wanted.set_value(points);
        ann.Ask(BattlePassRoutes::SetPoints, wanted);
    }
    // Milestones count from 0. Each has a free prize and one for those who bought the pass, and
    // isPremium chooses between them.
    static protos::BattlePassCollectMilestoneRequest Gift(int milestone, bool isPremium = false) {
        protos::BattlePassCollectMilestoneRequest wanted;
        wanted.set_milestone_index(milestone);
        wanted.set_is_premium(isPremium);
        return wanted;
    }

    TestGame ann{server, "ann"};
};

TEST_F(SeasonPassTest, WonLevelsLeadFromPrizeToPrize) {
    EXPECT_EQ(Play(), 0) << "nobody enters in the middle of a level";
    const protos::BattlePass pass = ann.Ask(BattlePassRoutes::Get);
    ASSERT_EQ(pass.details().milestones_size(), 31);
    EXPECT_EQ(pass.player_data().milestones_size(), 31);
    EXPECT_GT(pass.details().end_time_utc().seconds(), clock.UtcNow().UnixSeconds());
    EXPECT_EQ(Play(), 10);
    EXPECT_EQ(Play(protos::MATCH3_LOSE), 10);
    EXPECT_EQ(ann.Start().battle_pass_event().player_data().points(), 10);

    // The first is a greeting; it is paid once, on this side as well.
    const int before = Of("ann").tickets;
    // The 7 goes with both claims and marks the second as the same request, which gets the same
    // answer but no second payment. A claim without it is a new one and is refused below.
    const protos::PlayerAward greeting = ann.Ask(BattlePassRoutes::Claim, Gift(0), 7);
    EXPECT_EQ(greeting.type(), protos::AWARD_TICKETS);
    EXPECT_EQ(Of("ann").tickets, before + greeting.quantity());
    EXPECT_EQ(ann.Ask(BattlePassRoutes::Claim, Gift(0), 7).quantity(), greeting.quantity())
        << "the answer was lost, and the same request comes again";
    EXPECT_EQ(Of("ann").tickets, before + greeting.quantity());
    // In turn: claimed already, not reached with 10 points, below the first, past the last of 31,
    // which has the index 30, and a prize of the pass that wasn't bought.
    for (const auto& refused : {Gift(0), Gift(1), Gift(-1), Gift(31), Gift(0, true)})
        EXPECT_NE(ann.ErrorOf(BattlePassRoutes::Claim, refused), "") << refused.ShortDebugString();
    EXPECT_TRUE(ann.Start().battle_pass_event().player_data().milestones(0).is_free_lane_claimed());
}

TEST_F(SeasonPassTest, ThePassOpensWhatWasReachedAndBringsTickets) {
    ann.Ask(BattlePassRoutes::Get);
    // The points come before the pass is bought, so that the premium prize of a milestone reached
    // earlier can be claimed afterwards.
    SetPoints(40);
    // The bonus needs time to be due again, so the clock goes on before each collection.
    const auto collect = [this] {
        clock.Sleep(std::chrono::hours(5));
        return ann.Ask(IncentiveRoutes::CollectHourlyBonus);
    };
    EXPECT_EQ(collect().battle_pass_extra_tickets(), 0);
    ann.Ask(BattlePassRoutes::Buy);
    EXPECT_TRUE(ann.Start().battle_pass_event().player_data().is_premium());
    EXPECT_EQ(ann.Ask(BattlePassRoutes::Claim, Gift(1, true)).type(), protos::AWARD_TICKETS);
    EXPECT_NE(ann.ErrorOf(BattlePassRoutes::Claim, Gift(1, true)), "") << "once is enough";
    const protos::CollectHourlyBonusResponse tickets = collect();
    // A twentieth is 5 in a hundred: a base of 200 tickets brings 10 more.
    EXPECT_EQ(tickets.battle_pass_extra_tickets(), tickets.base_bonus() / 20);
    EXPECT_FLOAT_EQ(tickets.battle_pass_percentage_bonus(), 0.05f);

    LetBegin();
    EXPECT_FALSE(ann.Start().battle_pass_event().player_data().is_premium()) << "it was for that season";
    EXPECT_EQ(collect().battle_pass_extra_tickets(), 0);
}

TEST_F(SeasonPassTest, WhatNobodyClaimedComesWithTheNextSeason) {
    const protos::BattlePassDetails first = ann.Ask(BattlePassRoutes::Get).details();
    // 90 points reach the milestones 0, 1 and 2. Two of them are claimed below, 1 before the next
    // season begins and 2 after, so 0 is left over for it.
    SetPoints(90);
    ann.Ask(BattlePassRoutes::Claim, Gift(1));
    LetBegin();
    // The points stay at 90, as the old season takes no more and the new one hasn't been entered.
    EXPECT_EQ(Play(), 90) << "nothing counts before the player has entered the next one";
    ann.Ask(BattlePassRoutes::Claim, Gift(2));  // it was asked for before the end

    const int before = Of("ann").tickets;
    const protos::BattlePass next = ann.Start().battle_pass_event();
    EXPECT_NE(next.details().id(), first.id());
    EXPECT_EQ(next.player_data().points(), 0);
    ASSERT_EQ(next.auto_claimed_rewards_size(), 1) << "the pass wasn't bought, and the others were claimed";
    EXPECT_EQ(next.auto_claimed_rewards(0).type(), first.milestones(0).free_lane_reward().type());
    EXPECT_EQ(Of("ann").tickets, before) << "the game pays them";
    // The prize is listed at each start until a level shows that the game has got the answer.
    EXPECT_EQ(ann.Start().battle_pass_event().auto_claimed_rewards_size(), 1) << "the answer may be lost";
    // This level began before the player left and is finished after they came back. It mustn't
    // count as a sign that the list has arrived, so the prize is still there at the next start.
    ann.StartLevel();
    ann.Leave();
    ann.Ask(AuthenticationRoutes::Authenticate, ann.Credentials());
    ann.Ask(Match3Routes::Finish, TestGame::End(protos::MATCH3_LOSE));
    EXPECT_EQ(ann.Start().battle_pass_event().auto_claimed_rewards_size(), 1)
        << "a level that ended without a connection is told of first";
    // This level begins after the start that told of the prize, so now the list can be emptied.
    EXPECT_EQ(Play(), 10);
    EXPECT_EQ(ann.Start().battle_pass_event().auto_claimed_rewards_size(), 0);
}

TEST_F(SeasonPassTest, WhoseClockIsWrongForAWhileGoesOnWhereTheyWere) {
    // Once the clock runs four weeks ahead and once four weeks behind, and then it is put right.
    // Either way the player enters another season, and on return must find the points, the pass
    // and the claims of the first.
    for (const int weeks : {4, -4}) {
        const std::string season = ann.Ask(BattlePassRoutes::Get).details().id();
        SetPoints(90);
        ann.Ask(BattlePassRoutes::Buy);
        ann.Ask(BattlePassRoutes::Claim, Gift(1));
        clock.SetUtcNow(clock.UtcNow() + std::chrono::days(7 * weeks));
        EXPECT_NE(ann.Start().battle_pass_event().details().id(), season);
        // A level played in the wrong season mustn't change what was kept of the right one.
        Play();

        clock.SetUtcNow(clock.UtcNow() - std::chrono::days(7 * weeks));
        const protos::BattlePass now = ann.Start().battle_pass_event();
        EXPECT_EQ(now.details().id(), season);
        EXPECT_EQ(now.player_data().points(), 90);
        EXPECT_TRUE(now.player_data().is_premium());
        EXPECT_TRUE(now.player_data().milestones(1).is_free_lane_claimed());
        EXPECT_NE(ann.ErrorOf(BattlePassRoutes::Claim, Gift(1)), "") << "once is enough";
        // Begins another season for the second round, so that the claim and the purchase in it
        // don't meet those of the first.
        LetBegin();
        ann.Start();
    }

    constexpr std::chrono::days season{28};
    clock.SetUtcNow(clock.UtcNow() + season);
    ann.Start();
    // The player finishes the last stage while the clock is wrong. The season they return to was
    // filled with coins before that, so it has to be looked through again.
    Change("ann", [](GamePlayer& player) { MoveTo(player, {Rules().parks.Count(), 0}, Rules().parks); });
    clock.SetUtcNow(clock.UtcNow() - season);
    EXPECT_EQ(ann.Start().battle_pass_event().details().DebugString().find("AWARD_COINS"), std::string::npos)
        << "they have built the last stage meanwhile";
}

TEST_F(SeasonPassTest, AfterTheLastStageItHoldsTicketsInPlaceOfCoins) {
    // Looks for the award's name in the printed message. The line break after it keeps a longer
    // name with the same beginning from being found.
    const auto holds = [](const protos::BattlePass& pass, protos::AwardType type) {
        return pass.details().DebugString().find(protos::AwardType_Name(type) + '\n') != std::string::npos;
    };
    const protos::BattlePass before = ann.Ask(BattlePassRoutes::Get);
    EXPECT_TRUE(holds(before, protos::AWARD_COINS));
    // Points and a claim come first, to show that exchanging the coins leaves both alone.
    SetPoints(90);
    ann.Ask(BattlePassRoutes::Claim, Gift(1));
    Change("ann", [](GamePlayer& player) { MoveTo(player, {Rules().parks.Count(), 0}, Rules().parks); });
    const protos::BattlePass after = ann.Ask(BattlePassRoutes::Get);
    EXPECT_FALSE(holds(after, protos::AWARD_COINS));
    EXPECT_EQ(after.details().id(), before.details().id());
    // Asking twice must give the same, so the exchange isn't made anew each time.
    EXPECT_TRUE(Protocol::Equal(after.player_data(), ann.Ask(BattlePassRoutes::Get).player_data()));
    EXPECT_TRUE(after.player_data().milestones(1).is_free_lane_claimed());
    EXPECT_TRUE(Protocol::Equal(after.details().milestones(2).free_lane_reward(),
                                before.details().milestones(2).free_lane_reward()))
        << "all else stays as it was told";
}

TEST_F(SeasonPassTest, DevelopersHurryIt) {
    const std::string first = ann.Ask(BattlePassRoutes::Get).details().id();
    protos::SingleInt64 left;
    left.set_value(30);
    ann.Ask(BattlePassRoutes::EndInSeconds, left);
    EXPECT_EQ(ann.Ask(BattlePassRoutes::Get).details().id(), first);
    EXPECT_EQ(Play(), 10);
    // One second past the 30 that were left. The win after it adds nothing, so the answer is 10
    // and not 20.
    clock.Sleep(std::chrono::seconds(31));
    EXPECT_EQ(Play(), 10) << "it has ended";
    ann.Ask(BattlePassRoutes::CreateMore);
    // Get also enters the player into the new season, without which the next win wouldn't count.
    EXPECT_NE(ann.Ask(BattlePassRoutes::Get).details().id(), first);
    EXPECT_EQ(Play(), 10) << "another one begins at 0";

    protos::PlayerBattlePass wanted;
    wanted.set_points(55);
    wanted.set_is_premium(true);
    // Adds one entry, which stands for milestone 0; the others aren't mentioned.
    wanted.add_milestones()->set_is_free_lane_claimed(true);
    ann.Ask(BattlePassRoutes::SetState, wanted);
    const protos::PlayerBattlePass now = ann.Ask(BattlePassRoutes::Get).player_data();
    EXPECT_EQ(now.points(), 55);
    EXPECT_TRUE(now.is_premium() && now.milestones(0).is_free_lane_claimed());

    // Ends the season that was made by request. The next start must bring one that is still
    // running, without anybody asking for it.
    ann.Ask(BattlePassRoutes::EndInSeconds, left);
    clock.Sleep(std::chrono::seconds(31));
    EXPECT_GT(ann.Start().battle_pass_event().details().end_time_utc().seconds(),
              clock.UtcNow().UnixSeconds())
        << "the calendar's goes on";
}

}  // namespace
}  // namespace Backend
