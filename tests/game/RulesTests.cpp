/*
 * Checks the rules that reckon prices, shields, attack bins, star rewards, bots and moves, then
 * the tables they are loaded from, and at last the economy as a whole. The RulesTest cases hand
 * small made-up tables straight to the rule classes, so the expected numbers can be worked out
 * from the lines beside them. The table tests spoil a copy of a real table and expect an error
 * that names the spot. The economy tests let simulated players go through the real content day by
 * day.
 */
#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "engine/core/Journal.h"
#include "engine/core/Random.h"
#include "engine/frame/Runtime.h"
#include "game/rules/Tables.h"
#include "game/server/ServerWrapper.h"
#include "game/state/GlobalManager.h"
#include "game/tools/SimulatedPlayer.h"
#include "protocol/reward.pb.h"
#include "tests/support/TestFolder.h"

namespace Game {
namespace {

using Engine::Clock;
using Rivoze::Source::Match3::LevelDifficulty;

// Clock, random numbers and store aren't passed to the rules, which find them by themselves. They
// are declared before player, so they exist before it and outlive it.
class RulesTest : public testing::Test {
protected:
    RulesTest() {
        Engine::Journal::Instance().Reset();
        Engine::Journal::Instance().SetEcho(false);
        // A fixed seed makes the drawn rewards the same on each run.
        randoms.Seed(3);
    }

    Clock clock{Clock::Source::Hand};
    Engine::Randoms randoms;
    Engine::PreferenceStore store;
    PlayerData player{{5, 20, 10, 0}};
};

TEST_F(RulesTest, ALevelsPriceFollowsTheLevelAndTheBet) {
    EntryFee fee(player, {7, 9, {1, 2, 4}, {1.0, 1.1, 1.4, 1.7}, {{1, 3}, {10, 100}}});
    const struct {
        // Level 0 lies before the first row and costs the default 7. Level 9 still uses the row of
        // level 1, so bet 2 costs 3 * 2 = 6. Level 500 keeps the last row, 100. Bet 4 lies past
        // the three multipliers and takes the 9 instead, giving 900.
        int level, bet, price;
    } cases[] = {{0, 1, 7}, {1, 1, 3}, {9, 2, 6}, {10, 1, 100}, {10, 3, 400}, {500, 0, 100}, {10, 4, 900}};
    for (const auto& [level, bet, price] : cases) {
        player.matchLevel.Set(level);
        player.lastBet.Set(bet);
        EXPECT_EQ(fee.GetEntryFee(), price) << "level " << level << ", bet " << bet;
    }
    EXPECT_EQ(fee.GetBaseEntryFee(), 100);
    EXPECT_EQ(fee.GetMultiplier(3), 4);
    // Unlike the price above, the plain multiplier knows no bet 4: it falls back to 1 and leaves
    // an error in the journal.
    EXPECT_EQ(fee.GetMultiplier(4), 1);
    EXPECT_EQ(Engine::Journal::Instance().TakeNew().back().text,
              "error getting bet multiplier betLevel out of range:4");

    player.lastBet.Set(1);
    // Both rows fit the factors 1.2, 2.5 and 4.8 on the base price, rounded down: with 3 that is
    // 3.6, 7.5 and 14.4, so 3, 7 and 14. From the third continue on the price stays the same.
    const std::pair<int, std::vector<int>> continues[] = {{10, {120, 250, 480, 480}}, {1, {3, 7, 14, 14}}};
    for (const auto& [level, prices] : continues) {
        player.matchLevel.Set(level);
        for (int count = 0; count < 4; ++count) {
            player.continueCount.Set(count);
            EXPECT_EQ(fee.GetContinueFee(), prices[count]) << level << ' ' << count;
        }
    }
    fee.entryFeePaid = 45;
    // The reward goes by the fee that was paid and not by the current price: 45 * 1.1 is 49.5,
    // rounded down to 49.
    EXPECT_EQ(fee.GetLevelCompleteReward(LevelDifficulty::Medium), 49);
}

TEST_F(RulesTest, AFullShieldBinGivesShieldsAndCoinsForThoseWithoutAPlace) {
    const Shields shields({4, 5, {{20, 5}}, {}}, WeightedChance({{"7", 1, 900}}));
    const struct {
        int held, level, delta;
        // The bin holds 5. In the third row 9 + 6 = 15 fills it three times with nothing left
        // over. With 3 of 4 shields held, one fill becomes a shield and the other two pay 900
        // each, shown at stop 7. Holding 6 counts as having no place left.
        ShieldAwardInfo award;
    } cases[] = {
        {3, 2, 1, {0, 3, 0, 0, 0}},   {3, 5, 2, {1, 2, 0, 0, 0}},   {3, 9, 6, {1, 0, 900, 2, 7}},
        {4, 5, 0, {0, 0, 900, 1, 7}}, {6, 5, 0, {0, 0, 900, 1, 7}},
    };
    for (const auto& [held, level, delta, expected] : cases) {
        player.shields.Set(held);
        player.shieldsBinLevel.Set(level);
        player.shieldsBinLevelDelta.Set(delta);
        const ShieldAwardInfo award = shields.CalculateAwards(player);
        EXPECT_EQ(award.shieldsAwarded, expected.shieldsAwarded) << held << ' ' << level;
        EXPECT_EQ(award.shieldBinLevel, expected.shieldBinLevel) << held << ' ' << level;
        EXPECT_EQ(award.coinAwardBase, expected.coinAwardBase) << held << ' ' << level;
        EXPECT_EQ(award.coinAwardMultiplier, expected.coinAwardMultiplier) << held << ' ' << level;
        EXPECT_EQ(award.slotStop, expected.slotStop) << held << ' ' << level;
    }
    // The last row set 6, and the balance has come down to the maximum since.
    EXPECT_EQ(player.shields.Balance(), 4) << "more than allowed";
    EXPECT_EQ(shields.GetMaxShields(19), 4);
    EXPECT_EQ(shields.GetMaxShields(20), 5);

    player.shieldBinSize.Set(0);
    EXPECT_EQ(shields.CalculateAwards(player).shieldsAwarded, 0) << "a bin without a size is never full";
    // 25 and 20 make 45, which fills a bin of 20 twice and leaves 5.
    EXPECT_EQ(BinAwardInfo::CalculateAwards(25, 20, 20).multiplier, 2);
    EXPECT_EQ(BinAwardInfo::CalculateAwards(25, 20, 20).binLevel, 5);
}

TEST_F(RulesTest, TheAttackBinGrowsWithTheLevelOrAsTheServerSays) {
    Attack attack({10, {{5, 20}, {15, 30}}, {2, 1}, 1, 1}, WeightedChance({{"", 1, 2}}));
    // Level 4 lies before the first row and gets the initial 10. Level 20 lies past the last row
    // and keeps its 30.
    for (const auto& [level, size] : {std::pair(4, 10), {5, 20}, {20, 30}}) {
        player.matchLevel.Set(level);
        attack.SetNewBinSize(player);
        EXPECT_EQ(player.attackBinSize.Balance(), size) << level;
    }
    EXPECT_EQ(attack.GetAttackLimitForItem(1), 1);
    EXPECT_EQ(attack.GetAttackLimitForItem(2), 0);

    ServerWrapper::UseServer = true;
    attack.SetNewBinSize(player);
    EXPECT_EQ(player.attackBinSize.Balance(), 30) << "the server has said nothing";
    attack.binSizeChanged = 44;
    attack.SetNewBinSize(player);
    // Called twice on purpose: the size sent by the server must survive a second call and not give
    // way to the table's.
    attack.SetNewBinSize(player);
    EXPECT_EQ(player.attackBinSize.Balance(), 44);
    EXPECT_EQ(attack.GetInitialBinSize(), 0);
    // The flag is static and outlives the test, so it has to be put back for those that follow. An
    // ASSERT above this line could return early and leave it set.
    ServerWrapper::UseServer = false;
}

TEST_F(RulesTest, TheStarTrailPaysByTheMostStarsEverHeld) {
    using Reward = StarProgressionTrailRewardType;
    StarProgressionInfo info;
    // Milestones lie at 10 and 30 stars. The second number in each card row is the number of stars
    // from which it holds, so 30 switches several cards at once.
    info.progression = {{10, Reward::Tickets, 200}, {30, Reward::BuildCoins, 0}};
    info.cards = {{Reward::BuildCoins, "", "", {{1, 0, {100}}, {2, 30, {150}}}, {}},
                  {Reward::ShutDownCoins, "", "", {{1, 0, {5, 9}}}, {}},
                  {Reward::RaidCoins, "", "", {{1, 0, {7}}}, {{1, 30, {1000}}}},
                  {Reward::UnlockBetSelector2X, "", "", {{1, 30, {}}}, {}}};
    const StarProgressionTrail trail(player, info);

    EXPECT_EQ(trail.GetMatch3CoinsBaseReward(), 100) << "from the first star on";
    EXPECT_EQ(trail.GetShutDownBaseReward(true), 9);
    EXPECT_FALSE(trail.IsFeatureUnlock(Reward::UnlockBetSelector2X));
    EXPECT_EQ(trail.GetLastAndNextProgressionMilestones().first, nullptr);
    std::set<int> raids;
    for (int i = 0; i < 200; ++i) raids.insert(trail.GetRaidBaseReward());
    // A raid pays a random amount from half the base, rounded down, to the full base: 3 to 7 for a
    // base of 7. Two hundred draws are enough to meet each value.
    EXPECT_EQ(raids, (std::set{3, 4, 5, 6, 7}));

    player.maxStars.Set(20);
    // Measured between the milestones around the 20 stars held at most: (25 - 10) / (30 - 10) is
    // 75 percent. Four stars lie below the lower milestone and give 0 instead of a negative share.
    EXPECT_EQ(trail.GetNextMilestonePercentageCompletion(25), 75);
    EXPECT_EQ(trail.GetNextMilestonePercentageCompletion(4), 0) << "stars were lost since";
    // The milestone at 10 was passed before, so at 20 nothing new is reached. Only at 30 is the
    // next one hit.
    EXPECT_FALSE(trail.IsProgressionMilestoneReached());
    player.maxStars.Set(30);
    EXPECT_TRUE(trail.IsProgressionMilestoneReached());
    EXPECT_EQ(trail.GetMatch3CoinsBaseReward(), 150);
    EXPECT_TRUE(trail.IsFeatureUnlock(Reward::UnlockBetSelector2X));
    EXPECT_FALSE(trail.IsFeatureUnlock(Reward::UnlockFireStreak)) << "there is no such card";
    EXPECT_EQ(trail.GetLastAndNextProgressionMilestones().second, nullptr);
    EXPECT_EQ(trail.GetNextMilestonePercentageCompletion(30), 0);
    // The fixed 1000 of the second list is added to the random part, whose least value is 3.
    EXPECT_GE(trail.GetRaidBaseReward(), 1003);
}

TEST_F(RulesTest, BotsTakeTurnsAndTheNextToBeRaidedIsRemembered) {
    StarProgressionInfo info;
    info.cards = {{StarProgressionTrailRewardType::RaidCoins, "", "", {}, {{1, 0, {1001}}}}};
    const StarProgressionTrail trail(player, info);
    const BotInfo three{{{"Max", "", "a"}, {"Leo", "Stone", "b"}, {"Zoé", "Élan", "c"}}};
    const WeightedChance half({{"", 1, 50}});
    // Stored as if an earlier table had been longer. With three bots the index 5 has to end up
    // within 0 to 2, here at the last one.
    store.Set("PersistentBotIndex", 5);
    Bots bots(three, half, half, trail);
    EXPECT_EQ(bots.GetCurrentPersistentBot()->name, "Zoé É.") << "there were more of them";
    // Half of 1001, rounded down.
    EXPECT_EQ(bots.GetCurrentPersistentBot()->coins, 500);
    EXPECT_EQ(bots.NextPersistentBot()->name, "Max");
    // A second Bots object goes on from Max to Leo, so the index was written to the store and not
    // just kept in memory. The surname is cut to its first letter, and for Élan that letter takes
    // two bytes.
    EXPECT_EQ(Bots(three, half, half, trail).NextPersistentBot()->name, "Leo S.");

    const BotRecord* first = bots.GetNextBot();
    EXPECT_EQ((std::set{first, bots.GetNextBot(), bots.GetNextBot()}.size()), 3u);
    EXPECT_EQ(bots.GetNextBot(), first);
    EXPECT_EQ(Bots({}, half, half, trail).GetNextBot(), nullptr);
}

TEST_F(RulesTest, TheServerMayChangeALevelsMoves) {
    LevelMovesConfig moves;
    const std::string config = R"({"name": "LevelMovesConfig", "data": {"config": {"version": "7",
        "movesByLevel": [{"level": 12, "moves": 30}, {"level": 13, "moves": 9}]}}})";
    ASSERT_TRUE(moves.Apply(config));
    EXPECT_EQ(moves.For("12"), 30);
    EXPECT_EQ(moves.For("14"), std::nullopt);
    // The whole text must be a number; reading just the leading 12 would wrongly find 30 moves.
    EXPECT_EQ(moves.For("12b"), std::nullopt);
    std::string twice = config;
    // Turns the second row into another level 12, and a level listed twice makes the whole config
    // invalid.
    twice.replace(twice.find("13"), 2, "12");
    EXPECT_FALSE(moves.Apply(twice));
    EXPECT_FALSE(moves.Apply("{}"));
    EXPECT_EQ(moves.For("13"), 9) << "the last good one holds";
    EXPECT_EQ(moves.Version(), "7");
}

TEST(TableTest, OneThatCantBeReckonedWithIsRefusedByName) {
    const TestFolder folder;
    // LoadTable isn't given a Content and goes by the one made last. The folder comes first here
    // but is still empty, so the table is found in the real content.
    const Engine::Content content({folder.path, LOOPRIDE_SOURCE "/content"});
    EXPECT_NO_THROW(LoadTable<ShieldInfo>("ShieldInfo"));

    const auto fault = [&](const std::function<void(Engine::Json&)>& spoil) -> std::string {
        // Reads the intact table each time. Through the outer content the file spoiled by the
        // previous call would be found first, and the faults would pile up.
        const Engine::Content whole({LOOPRIDE_SOURCE "/content"});
        Engine::Json json = ReadTable("ShieldInfo");
        spoil(json);
        folder.Write("tables/ShieldInfo.json", json.dump());
        const Engine::Content spoiled({folder.path});
        try {
            LoadTable<ShieldInfo>("ShieldInfo");
        } catch (const Engine::DataError& error) {
            return error.what();
        }
        return "none";
    };
    // Proves that writing the table out and reading it back does no harm, so each message below
    // comes from its one change.
    EXPECT_EQ(fault([](Engine::Json&) {}), "none");
    EXPECT_EQ(fault([](Engine::Json& json) { json["binSizes"][1].erase("binSize"); }),
              "tables/ShieldInfo.binSizes[1].binSize: is left out");
    EXPECT_EQ(fault([](Engine::Json& json) { json["initialBinSize"] = 0; }),
              "tables/ShieldInfo.initialBinSize: must be at least 1");
    EXPECT_EQ(fault([](Engine::Json& json) { json["shieldUnlocks"][1]["matchLevel"] = 1; }),
              "tables/ShieldInfo.shieldUnlocks: its rows must ascend");
    EXPECT_EQ(fault([](Engine::Json& json) { json["more"] = 1; }),
              "tables/ShieldInfo.more: nothing of this name exists");

    // The folder holds just the ShieldInfo table, so a table that isn't there at all must raise
    // the same kind of error.
    const Engine::Content none({folder.path});
    EXPECT_THROW(LoadTable<EntryFeeInfo>("EntryFeeInfo"), Engine::DataError);
}

TEST(TableTest, TheReelStopsAtEachPrizeInTheOrderOfTheTable) {
    const Engine::Content content({LOOPRIDE_SOURCE "/content"});
    int stop = 0;
    // The identifier is what becomes the slotStop of a shield award, so a row moved or inserted
    // without renumbering would stop the reel at the wrong prize.
    for (const WeightChanceElement& prize : WeightedChance::Load("ShieldsToCoins").chanceList)
        EXPECT_EQ(prize.identifier, std::to_string(stop++));
}

// What docs/economy.md promises.
TEST(EconomyTest, TheFirstHundredLevelsLeaveNobodyWithoutTicketsOrThingsToBuild) {
    for (const PlayStyle& style : playStyles) {
        for (const int seed : {1, 2, 3, 4, 5}) {
            SCOPED_TRACE(style.name + ", seed " + std::to_string(seed));
            // Each style and seed gets a fresh runtime, and the player's data is fetched after it,
            // so no run inherits the progress of another.
            Engine::Runtime runtime{{Clock::Source::Hand, {LOOPRIDE_SOURCE "/content"}}};
            runtime.randoms.Seed(static_cast<std::uint64_t>(seed));
            GlobalManager& game = GlobalManager::Instance();
            SimulatedPlayer player(game, style);
            for (int day = 1; game.playerData.matchLevel.Balance() <= 100; ++day) {
                // Ends a run whose player no longer gets ahead, which would otherwise loop
                // forever. It also demands that level 100 is passed within nineteen days.
                ASSERT_LT(day, 20);
                player.PlayADay();
                EXPECT_EQ(player.Today().timesOutOfTickets, 0) << "day " << day;
                EXPECT_GE(player.Today().built, 2) << "day " << day;
            }
            const int levels = game.playerData.matchLevel.Balance();
            const int stars = game.playerData.stars.Balance();
            // At level 101, for example, the player must hold from 71 to 201 stars.
            EXPECT_GT(stars, levels * 7 / 10);
            EXPECT_LT(stars, levels * 2);
        }
    }
}

TEST(EconomyTest, TheFirstThreeLevelsPayForThreeBuildings) {
    Engine::Runtime runtime{{Clock::Source::Hand, {LOOPRIDE_SOURCE "/content"}}};
    const GlobalManager& game = GlobalManager::Instance();
    // What a new player owns after three levels at the base reward, without any bets or extras.
    const int coins =
        game.playerData.initialCoinGrant.Balance() + 3 * game.starProgressionTrail.GetMatch3CoinsBaseReward();
    EXPECT_GE(coins, SimulatedPlayer::BuildPrice(0) + SimulatedPlayer::BuildPrice(1) +
                         SimulatedPlayer::BuildPrice(2));
    // The first building must be affordable before any level was won.
    EXPECT_LE(SimulatedPlayer::BuildPrice(0), game.playerData.initialCoinGrant.Balance());
}

}  // namespace
}  // namespace Game
