#include "rules/Tables.h"

#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "engine/storage/Content.h"
#include "rules/Rulebook.h"
#include "tests/support/TestFolder.h"

namespace Rules {
namespace {

TEST(TableTest, OneThatCantBeReckonedWithIsRefusedByName) {
    const TestFolder folder;
    const Engine::Content content({folder.path, LOOPRIDE_SOURCE "/content"});
    EXPECT_NO_THROW(LoadTable<ShieldInfo>("ShieldInfo"));

    const auto fault = [&](const std::function<void(Engine::Json&)>& spoil) -> std::string {
        const Engine::Content whole({LOOPRIDE_SOURCE "/content"});
        Engine::Json json = ReadContent("tables/ShieldInfo");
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
    EXPECT_EQ(fault([](Engine::Json&) {}), "none");
    EXPECT_EQ(fault([](Engine::Json& json) { json["binSizes"][1].erase("binSize"); }),
              "tables/ShieldInfo.binSizes[1].binSize: is left out");
    EXPECT_EQ(fault([](Engine::Json& json) { json["initialBinSize"] = 0; }),
              "tables/ShieldInfo.initialBinSize: must be at least 1");
    EXPECT_EQ(fault([](Engine::Json& json) { json["binSizes"][1]["matchLevel"] = 1; }),
              "tables/ShieldInfo.binSizes: its rows must ascend");
    EXPECT_EQ(fault([](Engine::Json& json) { json["more"] = 1; }),
              "tables/ShieldInfo.more: nothing of this name exists");

    const Engine::Content none({folder.path});
    EXPECT_THROW(LoadTable<EntryFeeInfo>("EntryFeeInfo"), Engine::DataError);
}

TEST(TableTest, TheRulebookReadsAllTablesOfTheGame) {
    const Engine::Content content({LOOPRIDE_SOURCE "/content"});
    EXPECT_NO_THROW(Rulebook());
}

TEST(TableTest, TheReelStopsAtEachPrizeInTheOrderOfTheTable) {
    const Engine::Content content({LOOPRIDE_SOURCE "/content"});
    int stop = 0;
    for (const WeightChanceElement& prize : WeightedChance::Load("ShieldsToCoins").chanceList)
        EXPECT_EQ(prize.identifier, std::to_string(stop++));
}

}  // namespace
}  // namespace Rules
