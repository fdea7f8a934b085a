/*
 * Spoils copies of the game's tables one detail at a time and compares the error text, path
 * included, that loading them gives. A missing table has to throw as well, while the unspoiled
 * ones must load together as a Rulebook. LoadTable and Rulebook find their files through the
 * Content built before them.
 */
#include "rules/Tables.h"

#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "engine/storage/Content.h"
#include "rules/RewardsCalendar.h"
#include "rules/Rulebook.h"
#include "tests/support/TestFolder.h"

namespace Rules {
namespace {

// What is told about one of the game's tables once somebody has spoiled it.
template <class Table>
std::string FaultOf(const std::string& name, const std::function<void(Engine::Json&)>& spoil) {
    const TestFolder folder;
    // The temporary folder comes first, so a table written there hides the game's own of the same
    // name.
    const Engine::Content content({folder.path, LOOPRIDE_SOURCE "/content"});
    // This has to be read before the write below, while folder is still empty, to start from the
    // game's own table.
    Engine::Json json = ReadContent("tables/" + name);
    spoil(json);
    folder.Write("tables/" + name + ".json", json.dump());
    try {
        LoadTable<Table>(name);
    } catch (const Engine::DataError& error) {
        return error.what();
    }
    return "none";
}

TEST(TableTest, OneThatCantBeReckonedWithIsRefusedByName) {
    const auto shields = [](const auto& spoil) { return FaultOf<ShieldInfo>("ShieldInfo", spoil); };
    EXPECT_EQ(shields([](Engine::Json&) {}), "none");
    EXPECT_EQ(shields([](Engine::Json& json) { json["binSizes"][1].erase("binSize"); }),
              "tables/ShieldInfo.binSizes[1].binSize: is left out");
    EXPECT_EQ(shields([](Engine::Json& json) { json["initialBinSize"] = 0; }),
              "tables/ShieldInfo.initialBinSize: must be at least 1");
    // The second row no longer lies above the first, so looking up a level by rows would go wrong.
    EXPECT_EQ(shields([](Engine::Json& json) { json["binSizes"][1]["matchLevel"] = 1; }),
              "tables/ShieldInfo.binSizes: its rows must ascend");
    EXPECT_EQ(shields([](Engine::Json& json) { json["more"] = 1; }),
              "tables/ShieldInfo.more: nothing of this name exists");
    EXPECT_EQ(FaultOf<RewardsCalendarInfo>("RewardsCalendarInfo",
                                           [](Engine::Json& json) {
                                               Engine::Json& chests = json["initialEvent"]["progression"];
                                               // Swapping just the step numbers leaves the rows in
                                               // place but out of order.
                                               std::swap(chests[0]["step"], chests[1]["step"]);
                                           }),
              "tables/RewardsCalendarInfo.initialEvent.progression: its rows must ascend");

    const TestFolder empty;
    const Engine::Content none({empty.path});
    EXPECT_THROW(LoadTable<EntryFeeInfo>("EntryFeeInfo"), Engine::DataError);
}

TEST(TableTest, TheRulebookReadsAllTablesOfTheGame) {
    const Engine::Content content({LOOPRIDE_SOURCE "/content"});
    EXPECT_NO_THROW(Rulebook());
}

TEST(TableTest, TheReelStopsAtEachPrizeInTheOrderOfTheTable) {
    const Engine::Content content({LOOPRIDE_SOURCE "/content"});
    int stop = 0;
    // Identifiers must count up from 0 in table order, so a row that is moved or inserted without
    // renumbering fails here.
    for (const WeightChanceElement& prize : WeightedChance::Load("ShieldsToCoins").chanceList)
        EXPECT_EQ(prize.identifier, std::to_string(stop++));
}

}  // namespace
}  // namespace Rules
