/*
 * Checks how buildings are raised, hit and mended, and how players move through parks and gather
 * stars and tickets. Parks is built in two ways: from a list and an end park given in place, or
 * without arguments from the files of a Content made before it. A place is a park index and a
 * section index; stars add up the sections already passed and the buildings at the current one.
 * The last tests hold the game's own files to numbers that the rules count on.
 */
#include "rules/Parks.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <functional>

#include "engine/core/Journal.h"
#include "engine/storage/Content.h"
#include "engine/storage/Files.h"
#include "protocol/reward.pb.h"
#include "rules/Goods.h"
#include "rules/Rulebook.h"
#include "tests/support/TestFolder.h"

namespace Rules {
namespace {

// Two items of three stages: 10, 20 and 30 coins, and a tenth for repairs.
SectionInfo Section() {
    SectionInfo section;
    section.ticketHarvest = 5;
    // A stage holds its price and its repair price, so {20, 2} is built for 20 and mended for 2.
    // Two items of three stages make a finished section worth 6 stars.
    section.sectionItems.assign(2, {0, {{10, 1}, {20, 2}, {30, 3}}});
    return section;
}

TEST(BuildingTest, EachStepHasItsPriceAndAttacksTakeThemBack) {
    const SectionItem item = Section().sectionItems[0];
    Building building;
    building.TakeHit();
    EXPECT_TRUE(building.isHealthy) << "nothing stands yet";

    std::vector<int> prices;
    // A cost of 0 means finished and ends the loop, so Build has to move the building on each
    // time.
    while (CostOf(item, building) > 0) {
        prices.push_back(CostOf(item, building));
        EXPECT_TRUE(Build(item, building));
    }
    EXPECT_EQ(prices, (std::vector{10, 20, 30}));
    EXPECT_FALSE(Build(item, building)) << "it is finished";

    // The first hit only damages: the level stays 3, but it is worth 2 and costs 3 to mend. Later
    // hits take a level each until 0, where nothing falls further. A damaged level 0 is a ruin
    // mended for 1, unlike the untouched plot, which costs 10.
    const struct {
        int level, worth, repair;
    } hits[] = {{3, 2, 3}, {2, 1, 2}, {1, 0, 1}, {0, 0, 1}, {0, 0, 1}};
    for (const auto& [level, worth, repair] : hits) {
        building.TakeHit();
        EXPECT_EQ(building.level, level);
        EXPECT_EQ(building.Worth(), worth) << level;
        EXPECT_EQ(CostOf(item, building), repair) << level;
    }
    EXPECT_TRUE(Build(item, building));
    EXPECT_EQ(building.level, 1) << "what lay on the ground stands again";
    EXPECT_TRUE(building.isHealthy);
}

TEST(ParkTest, PlacesFollowEachOtherAndStarsCountAllThatStands) {
    const ParkInfo one{0, "one", {}, {Section()}}, two{1, "two", {}, {Section(), Section()}};
    const Parks parks({one, two}, {-1, "end", {}, {SectionInfo()}});
    std::vector<ParkPlace> places{{0, 0}};
    while (places.size() < 5) places.push_back(parks.NextPlace(places.back()));
    // Park 1 has two sections and so takes two steps. {2, 0} is the end park, which follows
    // itself, so there is a next place even there.
    EXPECT_EQ(places, (std::vector<ParkPlace>{{0, 0}, {1, 0}, {1, 1}, {2, 0}, {2, 0}}));

    // A healthy building counts its level, a damaged one a star less: 3 + 1.
    EXPECT_EQ(parks.Stars({0, 0}, {{3, true}, {2, false}}), 4);
    // Park 0 and the first section of park 1 are passed and count 6 each, then 1 for the healthy
    // building and 0 for the ruin.
    EXPECT_EQ(parks.Stars({1, 1}, {{1, true}, {0, false}}), 6 + 6 + 1);
    EXPECT_EQ(parks.Stars({2, 0}, {}), 18);
    EXPECT_EQ(parks.Stars({-1, 0}, {}), 18) << "another name for the end";
    EXPECT_EQ(parks.TicketHarvest({0, 0}), 0);
    EXPECT_EQ(parks.TicketHarvest({1, 1}), 10);
    EXPECT_EQ(parks.TicketHarvest({2, 0}), 15);
    EXPECT_EQ(parks.SectionAt({1, 2}), nullptr);

    EXPECT_FALSE(IsCompleted(Section(), {{3, true}, {3, false}}));
    EXPECT_TRUE(IsCompleted(Section(), {{3, true}, {3, true}}));
}

TEST(ParkTest, AParkWhoseFileIsBrokenKeepsNobodyFromTheNext) {
    const Parks parks({{0, "one", {}, {Section()}}, ParkInfo(), {2, "three", {}, {Section()}}},
                      {-1, "end", {}, {SectionInfo()}});
    EXPECT_EQ(parks.NextPlace({0, 0}), (ParkPlace{1, 0}));
    EXPECT_EQ(parks.SectionAt({1, 0}), nullptr);
    EXPECT_EQ(parks.NextPlace({1, 0}), (ParkPlace{2, 0}));
    // Whoever has come that far keeps the stars, and gets no tickets for what nobody can look up.
    EXPECT_EQ(parks.TicketHarvest({1, 3}), parks.TicketHarvest({1, 0}));
    EXPECT_EQ(parks.TicketHarvest({2, 0}), parks.TicketHarvest({1, 0}));
    // A section nobody can look up counts 25 stars: 6 for the first park, 75 for three such
    // sections, 2 for the building at hand. The whole broken park counts 125, the size that the
    // game's own later parks are held to below.
    EXPECT_EQ(parks.Stars({1, 3}, {{2, true}}), 6 + 3 * 25 + 2);
    EXPECT_EQ(parks.Stars({2, 0}, {}), 6 + 125);
}

TEST(ParkTest, AnAwardMayStandAsANumberAndOneThatNobodyKnowsIsLeftOut) {
    const TestFolder folder;
    const std::string file = "Parks/json/FirstPark.json", coins = R"({"type": "Coins")";
    std::string park = Engine::ReadWholeFile(LOOPRIDE_SOURCE "/content/" + file).value();
    // The file must contain this text exactly as spelled, or find gives npos and insert throws.
    // The trailing comma keeps the array valid JSON.
    park.insert(park.find(coins), R"({"type": "Balloons", "quantity": 5}, {"type": 6, "quantity": 1}, )");
    folder.Write(file, park);
    Engine::Journal::Instance().Reset();
    Engine::Journal::Instance().SetEcho(false);
    // The first folder wins: the changed FirstPark.json comes from there, the other parks from the
    // game's content.
    const Engine::Content content({folder.path, LOOPRIDE_SOURCE "/content"});
    const Parks parks;
    const std::vector<CompletionAward>& awards = parks.SectionAt({0, 0})->completionAwards;
    // Four awards of the file itself and the one written as 6; Balloons is dropped with a single
    // journal entry.
    ASSERT_EQ(awards.size(), 5u);
    EXPECT_EQ(GetRewardType(awards[0].type), protos::AWARD_TORNADOES);
    EXPECT_EQ(awards[1].type, "Coins");
    ASSERT_EQ(Engine::Journal::Instance().TakeNew().size(), 1u) << "and it is told";
}

TEST(ParkTest, TheGamesOwnParksHoldWhatOthersCountOn) {
    const Engine::Content content({LOOPRIDE_SOURCE "/content"});
    const Parks parks;
    ASSERT_EQ(parks.Count(), 10);
    EXPECT_EQ(parks.ParkAt(0).Stages(), 15);
    for (int park = 1; park < parks.Count(); ++park) {
        EXPECT_EQ(parks.ParkAt(park).sections.size(), 5u) << park;
        EXPECT_EQ(parks.ParkAt(park).Stages(), 125) << park;
    }
    EXPECT_EQ(parks.ParkAt(parks.Count()).Stages(), 0);
}

TEST(ParkTest, TheIntroductionAsksForNothingThatNobodyCanPay) {
    const Engine::Content content({LOOPRIDE_SOURCE "/content"});
    const Rulebook rules;
    std::vector<int> stages;
    for (const SectionItem& item : rules.parks.SectionAt({0, 0})->sectionItems) {
        EXPECT_LE(item.buildLevels[0].coinCost, rules.newPlayer.coinGrant) << "any first building";
        for (const BuildLevel& stage : item.buildLevels) stages.push_back(stage.coinCost);
    }
    // Dearest first, so the sum below is the most that three stages can cost, to be covered by the
    // starting coins and three level rewards.
    std::ranges::sort(stages, std::greater());
    const int perLevel = StarProgressionTrail(rules.starProgression, 0).GetMatch3CoinsBaseReward();
    EXPECT_LE(stages[0] + stages[1] + stages[2], rules.newPlayer.coinGrant + 3 * perLevel) << "any three";
}

}  // namespace
}  // namespace Rules
