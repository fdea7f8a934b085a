/*
 * Checks the rules for prices, shields, attacks, raids, free tickets, stars, shop bonuses and the
 * names of goods. Rule objects get their tables as values written in the tests, so no Content is
 * needed. Tables with rows by level work alike: the last row whose level is reached applies, and a
 * default holds below the first. Expected results are mostly lists of cases, while random rules
 * are checked by their bounds or by many draws.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <set>

#include "engine/core/Journal.h"
#include "protocol/inventory.pb.h"
#include "protocol/pre_level_power_up.pb.h"
#include "protocol/reward.pb.h"
#include "rules/Attack.h"
#include "rules/EntryFees.h"
#include "rules/FreeTickets.h"
#include "rules/Goods.h"
#include "rules/RaidConfiguration.h"
#include "rules/RaidPrizes.h"
#include "rules/Shields.h"
#include "rules/StarProgressionTrail.h"
#include "rules/StoreBonus.h"
#include "rules/WonLevel.h"

namespace Rules {
namespace {

// Shared by the tests here, so running one alone or adding a draw changes what later ones get.
// They must hold for whatever sequence comes, not for particular numbers.
Engine::Random dice(3);

TEST(EntryFeeTest, ALevelsPriceFollowsTheLevelAndTheBet) {
    Engine::Journal::Instance().Reset();
    Engine::Journal::Instance().SetEcho(false);
    const EntryFees fees({7, 1, {1, 2, 4}, {1.0, 1.1, 1.4, 1.7}, {1.2f, 2.5f, 4.8f}, {{1, 3}, {10, 100}}});
    // Level 0 lies below the first row and costs the default 7. Level 10 reaches the row with 100,
    // and bet 3 has the multiplier 4, which makes 400.
    const struct {
        int level, bet, price;
    } cases[] = {{0, 1, 7}, {1, 1, 3}, {9, 2, 6}, {10, 1, 100}, {10, 3, 400}};
    for (const auto& [level, bet, price] : cases)
        EXPECT_EQ(fees.GetEntryFee(level, fees.GetMultiplier(bet)), price) << level << ", bet " << bet;
    // Bets count from 1, so 0, 4 and -1 lie outside the three multipliers and fall back to 1. -1
    // has to come last, because the journal's last entry is compared below.
    for (const int noBet : {0, 4, -1}) EXPECT_EQ(fees.GetMultiplier(noBet), 1);
    EXPECT_EQ(Engine::Journal::Instance().TakeNew().back().text,
              "error getting bet multiplier betLevel out of range:-1");

    // Each further continue takes the next factor, 1.2, 2.5, 4.8, and then the last one repeats.
    // Fractions are dropped: 3 * 2.5 = 7.5 costs 7.
    const std::pair<int, std::vector<int>> continues[] = {{100, {120, 250, 480, 480}}, {3, {3, 7, 14, 14}}};
    for (const auto& [fee, prices] : continues) {
        for (int count = 0; count < 4; ++count)
            EXPECT_EQ(fees.GetContinueFee(fee, count), prices[static_cast<std::size_t>(count)]) << fee;
    }
    // 45 * 1.1 = 49.5, cut to 49.
    EXPECT_EQ(fees.GetLevelCompleteReward(45, 1), 49);
}

TEST(ShieldTest, AFullBinGivesShieldsAndCoinsForThoseWithoutAPlace) {
    const Shields shields({4, 5, {{20, 5}}, {}}, WeightedChance({{"7", 1, 900}}));
    // Level 19 has 4 places, and the bin takes 5 pieces. With 3 held, 15 pieces fill it three
    // times: one shield finds a place and the other two become coins, 900 times 2. Holding 6, more
    // than there are places, must not lead to a negative number of shields.
    const struct {
        int held, pieces;
        ShieldAwardInfo award;
    } cases[] = {
        {3, 3, {0, 3, 0, 0}},   {3, 7, {1, 2, 0, 0}},   {3, 15, {1, 0, 900, 2}},
        {4, 5, {0, 0, 900, 1}}, {6, 5, {0, 0, 900, 1}},
    };
    for (const auto& [held, pieces, expected] : cases) {
        const auto award =
            shields.CalculateAwards(BinAwardInfo::CalculateAwards(pieces, 0, 5), 19, held, dice);
        EXPECT_EQ(award.shieldsAwarded, expected.shieldsAwarded) << held << ' ' << pieces;
        EXPECT_EQ(award.shieldBinLevel, expected.shieldBinLevel) << held << ' ' << pieces;
        EXPECT_EQ(award.coinAwardBase, expected.coinAwardBase) << held << ' ' << pieces;
        EXPECT_EQ(award.coinAwardMultiplier, expected.coinAwardMultiplier) << held << ' ' << pieces;
    }
    EXPECT_EQ(shields.GetMaxShields(20), 5);
    // Once the places are taken, the bin needs 30 pieces instead of 5. Level 20 has a fifth place,
    // so 4 held there still means the small bin.
    for (const auto& [level, held, size] : {std::tuple(19, 3, 5), {19, 4, 30}, {20, 4, 5}, {20, 5, 30}})
        EXPECT_EQ(shields.GetBinSize(level, held), size) << level << ' ' << held;
    EXPECT_EQ(BinAwardInfo::CalculateAwards(25, 20, 0).multiplier, 0) << "one without a size is never full";
    // The 20 pieces already in the bin and 25 new ones make 45, which fills a bin of 20 twice.
    EXPECT_EQ(BinAwardInfo::CalculateAwards(25, 20, 20).multiplier, 2);
}

TEST(AttackTest, TheBinGrowsWithTheLevel) {
    const Attack attack({10, {{5, 20}, {15, 30}}, {2, 1}, 11, 1, 1}, WeightedChance({{"", 1, 2}}));
    // A row holds from its own level on: 4 still gets the initial 10, 5 gets 20, and 20 is past
    // the last row and keeps its 30.
    for (const auto& [level, size] : {std::pair(4, 10), {5, 20}, {20, 30}})
        EXPECT_EQ(attack.GetLevelBinSize(level), size) << level;
    EXPECT_EQ(attack.GetAttackLimitForItem(1), 1);
    // Limits are indexed from 0, so {2, 1} has nothing at 2, and what isn't listed can't be
    // attacked.
    EXPECT_EQ(attack.GetAttackLimitForItem(2), 0);
}

TEST(RaidTest, ThePrizeGrowsWithTheLevel) {
    RaidConfigurationData data;
    data.defaultMaxPotentialPrizeMultiplier = 100;
    EXPECT_EQ(RaidConfiguration(data).GetMaxPotentialPrizeMultiplier(99), 100);
    data.maxPotentialPrizeMultipliers = {{20, 125}, {40, 150}};
    for (const auto& [level, percent] : {std::pair(19, 100), {20, 125}, {39, 125}, {40, 150}})
        EXPECT_EQ(RaidConfiguration(data).GetMaxPotentialPrizeMultiplier(level), percent) << level;
}

TEST(WeightedChanceTest, ManyDrawsShowWhatOneIsWorth) {
    const WeightedChance chance({{"one", 1, 10}, {"never", 0, 999}, {"often", 3, 20}});
    // (1 * 10 + 3 * 20) / 4 = 17.5, and the weight 0 keeps 999 out. Over 20,000 draws the mean
    // typically strays by about 0.03, so 0.2 leaves ample room.
    EXPECT_NEAR(chance.MonteCarlo(20'000, dice), 17.5, 0.2);
    EXPECT_EQ(WeightedChance().MonteCarlo(5, dice), 0);
    Engine::Randoms randoms;
    // A multiset ignores the order but shows a lost or doubled element. Shuffling keeps even the
    // one with weight 0.
    std::multiset<std::string> names;
    for (const WeightChanceElement& element : chance.GetShuffledChanceElements())
        names.insert(element.identifier);
    EXPECT_EQ(names, (std::multiset<std::string>{"one", "never", "often"}));
}

TEST(FreeTicketTest, TheyGrowWithTheDaysInARow) {
    const FreeTickets tickets({4, 10, {{20, 200}}, {{2, 30}}, {{2, 5}, {7, 25}}});
    const auto at = [](int day, int hour) {
        return Engine::DateTime::FromDate(2026, 3, day, std::chrono::hours(hour));
    };
    // The row of days goes on when the next date is used, or when a date is skipped but the gap is
    // short enough: 39 hours still count, 48 start again at 1. The same date, or a last time that
    // lies ahead of now, leaves the count as it was. In the sums, 2 and 6 days add 10, 7 days add
    // 50 and a single day nothing.
    const struct {
        int before;
        Engine::DateTime last, now;
        int days, sum;
    } cases[] = {
        {1, at(1, 23), at(2, 1), 2, 200 + 30 + 7 + 10},
        {6, at(1, 1), at(2, 23), 7, 200 + 30 + 7 + 50},
        {6, at(2, 1), at(2, 9), 6, 200 + 30 + 7 + 10},
        // On two evenings, and on a morning and the next evening, where it is midnight in UTC between them.
        {6, at(1, 23), at(3, 0), 7, 200 + 30 + 7 + 50},
        {6, at(1, 13), at(3, 4), 7, 200 + 30 + 7 + 50},
        // Every other evening, and after a clock that was ahead.
        {6, at(1, 20), at(3, 20), 1, 200 + 30 + 7},
        {6, at(3, 1), at(1, 1), 6, 200 + 30 + 7 + 10},
    };
    for (const auto& [before, last, now, days, sum] : cases) {
        EXPECT_EQ(FreeTickets::DaysInARow(before, last, now), days);
        EXPECT_EQ(tickets.Parts(20, 2, 7, days).Total(), sum) << days;
    }
    // The first time is when tickets fall due, the second is now. Four hours early is too soon,
    // but a due time a whole day ahead is taken for a clock error, so nobody has to wait it out.
    EXPECT_FALSE(tickets.AreReady(at(1, 5), at(1, 1)));
    EXPECT_TRUE(tickets.AreReady(at(1, 5), at(1, 5)));
    EXPECT_TRUE(tickets.AreReady(at(2, 1), at(1, 1))) << "the clock was ahead once";
}

TEST(WonLevelTest, OnlyFirstTriesFeedTheStreak) {
    // The streak, the tries lost before the win, and the streak after it. A win at the first try
    // adds one, up to 3; after a lost try the streak stays as it was.
    const int cases[][3] = {{0, 0, 1}, {2, 0, 3}, {3, 0, 3}, {0, 1, 0}, {2, 3, 2}};
    for (const auto& [streak, lostTries, next] : cases)
        EXPECT_EQ(WonLevel::StreakAfter(streak, lostTries), next) << streak << ' ' << lostTries;
}

TEST(RaidTest, ThePrizeThatComesThreeTimesIsWon) {
    std::set<int> won;
    for (int i = 0; i < 100; ++i) {
        const RaidPrizes raid = RaidPrizes::Draw(18'000, 1 + i % 2, dice);
        const int fills = 1 + i % 2;
        // The second and third prizes are 66 and 33 percent of the first, and fills multiplies all
        // three.
        EXPECT_EQ(raid.prizes, (std::array{18'000 * fills, 11'880 * fills, 5'940 * fills}));
        EXPECT_GE(raid.cards.size(), 3u);
        // Three prizes can come twice each before one comes a third time, so the seventh card
        // decides at the latest.
        EXPECT_LE(raid.cards.size(), 7u);
        EXPECT_EQ(std::ranges::count(raid.cards, raid.cards.back()), 3);
        // Dividing by fills brings both kinds of draw to the same three values. A hundred draws
        // make it all but certain that each prize is won at least once.
        won.insert(raid.Won() / fills);
    }
    EXPECT_EQ(won, (std::set{18'000, 11'880, 5'940}));
}

TEST(StarTrailTest, ItPaysByTheMostStarsEverHeld) {
    using Reward = StarProgressionTrailRewardType;
    StarProgressionInfo info;
    info.progression = {{10, Reward::Tickets, 200}, {30, Reward::BuildCoins, 0}};
    // The second number of a level is the stars it needs: build coins pay 100 from 0 stars and 150
    // from 30. The raid card has a second list, which adds 1000 from 30 stars on.
    info.cards = {{Reward::BuildCoins, "", "", {{1, 0, {100}}, {2, 30, {150}}}, {}},
                  {Reward::ShutDownCoins, "", "", {{1, 0, {5, 9}}}, {}},
                  {Reward::RaidCoins, "", "", {{1, 0, {7}}}, {{1, 30, {1000}}}},
                  {Reward::UnlockBetSelector2X, "", "", {{1, 30, {}}}, {}}};

    const StarProgressionTrail first(info, 0);
    EXPECT_EQ(first.GetMatch3CoinsBaseReward(), 100) << "from the first star on";
    EXPECT_EQ(first.GetShutDownBaseReward(true), 9);
    EXPECT_FALSE(first.IsFeatureUnlock(Reward::UnlockBetSelector2X));
    EXPECT_EQ(first.GetLastAndNextProgressionMilestones().first, nullptr);
    std::set<int> raids;
    for (int i = 0; i < 200; ++i) raids.insert(first.GetRaidBaseReward(dice));
    // A raid draws from 3 up to the card's 7, and 200 draws are plenty to meet all five values.
    EXPECT_EQ(raids, (std::set{3, 4, 5, 6, 7}));

    const StarProgressionTrail middle(info, 20);
    // The share is measured between the milestones around the 20 stars once held, 10 and 30: (25 -
    // 10) / 20 is 75 percent. Fewer than 10 stars give 0 rather than a negative share.
    EXPECT_EQ(middle.GetNextMilestonePercentageCompletion(25), 75);
    EXPECT_EQ(middle.GetNextMilestonePercentageCompletion(4), 0) << "stars were lost since";
    EXPECT_FALSE(middle.IsProgressionMilestoneReached());

    const StarProgressionTrail last(info, 30);
    EXPECT_TRUE(last.IsProgressionMilestoneReached());
    EXPECT_EQ(last.GetMatch3CoinsBaseReward(), 150);
    EXPECT_TRUE(last.IsFeatureUnlock(Reward::UnlockBetSelector2X));
    EXPECT_FALSE(last.IsFeatureUnlock(Reward::UnlockFireStreak)) << "there is no such card";
    EXPECT_EQ(last.GetLastAndNextProgressionMilestones().second, nullptr);
    EXPECT_EQ(last.GetNextMilestonePercentageCompletion(30), 0);
    // The lowest draw, 3, plus the 1000 of the second list.
    EXPECT_GE(last.GetRaidBaseReward(dice), 1003);
}

TEST(StoreBonusTest, NoTicketIsLostToWhatAFloatCantHold) {
    // The two bonuses multiply: 1000 * (1 + 3.1) * (1 + 0.02) = 4182. As a float 3.1 lies just
    // below its written value, so simply cutting off the fraction could give 4099 instead of 4100.
    const struct {
        float level, league;
        int amount;
    } cases[] = {{0.1f, 0, 1100}, {2.6f, 0, 3600}, {3.1f, 0, 4100}, {3.1f, 0.02f, 4182}, {18, 0.2f, 22'800}};
    for (const auto& [level, league, amount] : cases) {
        const StoreBonus bonus{{{.ticketBonus = level}}};
        EXPECT_EQ(bonus.AmountAt(1, protos::AWARD_TICKETS, 1000, league), amount) << level << ", " << league;
    }
}

TEST(GoodsTest, NamesLeadBackToTheirKinds) {
    // Names up to number 17 lead back to their kind, while 18 to 20 must end as unknown. A new
    // kind means raising the 17 below.
    for (int number = 0; number <= 20; ++number) {
        const auto type = static_cast<protos::AwardType>(number);
        const std::string_view name = AwardTypeToString(type);
        EXPECT_EQ(GetRewardType(name), number <= 17 ? type : protos::AWARD_UNKNOWN) << name;
    }
    EXPECT_EQ(AwardTypeToString(protos::AWARD_15_TIMED_PRE_LEVEL_COLOR_BOMBS),
              "Timed15minPrePreLevelColorbombs");
    // The star trail and the calendar write some otherwise, the shop and events as messages do.
    for (const auto& [name, type] : {std::pair("PreLevelColorBombs", protos::AWARD_PRE_LEVEL_COLOR_BOMBS),
                                     {"Dart", protos::AWARD_DARTS},
                                     {"AWARD_COINS", protos::AWARD_COINS},
                                     {"AWARD_BATTLE_PASS", protos::AWARD_BATTLE_PASS},
                                     {"", protos::AWARD_UNKNOWN},
                                     {"LeaguePoints", protos::AWARD_LEAGUE_POINTS},
                                     {"Balloons", protos::AWARD_UNKNOWN}})
        EXPECT_EQ(GetRewardType(name), type) << name;
    // Upper and lower case matter in these names.
    EXPECT_EQ(GetChestType("small"), protos::CHEST_UNKNOWN);
    EXPECT_EQ(GetChestType("Small"), protos::CHEST_SMALL);

    for (const auto goods : {protos::AWARD_DARTS, protos::AWARD_TORNADOES})
        EXPECT_EQ(AwardOf(BoosterOf(goods)), goods);
    for (const auto goods : {protos::AWARD_PRE_LEVEL_ROCKETS, protos::AWARD_PRE_LEVEL_COLOR_BOMBS})
        EXPECT_EQ(AwardOf(PowerUpOf(goods)), goods);
    // Coins are no booster, so there is nothing to map them to.
    EXPECT_EQ(BoosterOf(protos::AWARD_COINS), protos::INVENTORY_UNSPECIFIED);
}

}  // namespace
}  // namespace Rules
