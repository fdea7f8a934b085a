/*
 * Checks how levels turn into JSON text and back, and how they are copied. Reading gives either a
 * level or an error that Describe turns into a place and a reason, and both sides are tested. The
 * round trip matters most for shared records: a block or gift that covers several cells is one
 * object held by each of them, and must be one object again after reading. Copying is another path
 * with rules of its own, since it drops some of what writing keeps.
 */
#include <gtest/gtest.h>

#include "engine/data/ReadData.h"
#include "game/match3/level/LevelFile.h"
#include "game/match3/level/SpecialBlockType.h"

namespace Rivoze::Source::Match3 {
namespace {

// On failure this marks the test as failed but still hands back an empty-handed level "0", so the
// caller can run on. The error is read only when the expectation fails.
Level ReadOrFail(const std::string& text) {
    auto level = LevelFile::Read(text);
    EXPECT_TRUE(level) << Engine::Describe(level.error());
    return level ? std::move(**level) : Level("0");
}

// A 2 x 2 board whose cells and spawners are given.
std::string Small(const std::string& tiles, const std::string& rest = "") {
    // The text in rest goes in after the tiles, so it must bring its own leading comma.
    return R"({"id": "7", "width": 2, "height": 2, "spawners": [null, null, null, null], "tiles": [)" +
           tiles + "]" + rest + "}";
}

const std::string candies = "{}, {}, {}, {}";

TEST(LevelFileTest, ALevelSurvivesWritingAndReadingUnchanged) {
    Level level("12");
    auto block = std::make_shared<JellyfishTileMulti>();
    block->type = SpecialBlockType::Jellyfish;
    block->sizeX = block->sizeY = 2;
    block->coords = {{0, 0}, {1, 0}, {0, 1}, {1, 1}};
    block->rootIndex = 0;
    block->centerPoint = {0.1f, 0.5f, 0};
    // Puts the same pointer into four cells. A row has nine here, so (0, 0), (1, 0), (0, 1) and
    // (1, 1) are indices 0, 1, 9 and 10.
    for (const Coord cell : block->coords) level.tiles[level.Index(cell.x, cell.y)] = block;
    auto wrap = std::make_shared<LevelGiftWrap>();
    wrap->elementType = ElementType::GiftWrap;
    wrap->layer = 1;
    wrap->color = CandyColor::Purple;
    // A two by two square again: 30 is 3 * 9 + 3, thus (3, 3), and 40 is (4, 4). The four cells
    // share one wrap.
    for (const int index : {30, 31, 39, 40})
        level.tiles[index]->SetLevelElement(ElementType::GiftWrap, 5, wrap);
    // Here the whole list of elements is shared by two cells, not just one element in it, and
    // reading must restore that too.
    level.tiles[50]->elements = level.tiles[51]->elements;
    // 0.3 has no exact float value, so this shows whether the number is written short or with its
    // stray digits.
    level.spawners[90]->items[0].chance = 0.3f;
    level.spawners[90]->queue.push_back(std::make_shared<MovingGoalLevelTile>());
    level.limitType = LimitType::Time;
    level.recordedSwaps->push_back({{1, 2}, {1, 3}, true, BoosterType::Mallet});

    const std::string text = LevelFile::Write(level);
    const Level read = ReadOrFail(text);
    // Writing what was read must give the same text to the letter, which covers the fields without
    // naming each.
    EXPECT_EQ(LevelFile::Write(read), text);
    // Compares pointers, not contents: equal but separate records would fail.
    EXPECT_EQ(read.tiles[0], read.tiles[10]) << "the cells of a block share one record";
    EXPECT_EQ(read.tiles[30]->elements->front(), read.tiles[40]->elements->front());
    EXPECT_EQ(read.tiles[50]->elements, read.tiles[51]->elements);
    // The cast to a reference throws if the block came back as another kind.
    EXPECT_EQ(dynamic_cast<const JellyfishTileMulti&>(*read.tiles[9]).coords.size(), 4u);

    // From here on the form of the text itself is checked: short numbers, names in place of enum
    // numbers, and shared records written out once.
    const Engine::Json json = Engine::ParseJson(text);
    EXPECT_EQ(json["spawners"][90]["Items"][0]["Chance"].dump(), "0.3");
    EXPECT_EQ(json["spawners"][91]["Items"][0]["Chance"].dump(), "1.0");
    EXPECT_EQ(json["tiles"][2]["type"], "RandomCandy");
    EXPECT_EQ(json["tiles"][1].size(), 1u) << "the second place only refers to the first";
}

TEST(LevelFileTest, WhatIsLeftOutTakesItsDefault) {
    Level level = ReadOrFail(Small(candies));
    using Colors = std::vector<CandyColor>;
    // Four colours stand in when the key is missing. An empty list, as in the next level, is taken
    // at its word and stays empty.
    EXPECT_EQ(level.AvailableColors(),
              (Colors{CandyColor::Red, CandyColor::Green, CandyColor::Blue, CandyColor::Yellow}));
    EXPECT_EQ(level.AvailableBoosters().Size(), 4u);
    Level bare = ReadOrFail(
        Small(candies, R"(, "availableColors": [], "availableBoosters": {}, "fromNewerTools": 3)"));
    EXPECT_TRUE(bare.AvailableColors().empty());
    // Boosters differ from colours: an empty record still gives all four. The unknown key beside
    // it is passed over without an error.
    EXPECT_EQ(bare.AvailableBoosters().Size(), 4u);
    Level without = ReadOrFail(Small(
        candies,
        R"(, "availableBoosters": {"Dart": true, "WaterGun": true, "Mallet": false, "Tornado": true})"));
    // A booster that is listed as false keeps that value and isn't replaced by the default.
    EXPECT_FALSE(*without.AvailableBoosters().Find(BoosterType::Mallet));
}

TEST(LevelFileTest, AFaultRefusesTheWholeLevelAndNamesItsPlace) {
    // Pairs a broken text with its full message, whose path counts from 0 and leads to the
    // innermost field at fault. Some cases depend on order or range: the "$ref" to "1" comes
    // before the record with that "$id", 99999999999 is more than 32 bits hold, and (5, 0) lies
    // outside a board two cells wide.
    const std::pair<std::string, std::string> faults[] = {
        {"{", "line 1: this is no JSON"},
        {"[]", "a record belongs here"},
        {Small("{}, {}, {}"), "tiles: one entry for each cell belongs here"},
        {Small(R"({}, {}, {}, {"$type": "Rivoze.Source.Match3.Chocolate"})"),
         "tiles[3]: no such kind: Rivoze.Source.Match3.Chocolate"},
        {Small(R"({"$type": "Rivoze.Source.Match3.LevelGiftWrap"}, {}, {}, {})"),
         "tiles[0]: no such kind: Rivoze.Source.Match3.LevelGiftWrap"},
        {Small(R"({"$type": "Rivoze.Source.Match3.CandyTile", "type": "PinkCandy"}, {}, {}, {})"),
         "tiles[0].type: no such choice: \"PinkCandy\""},
        {Small(R"({"$ref": "1"}, {"$id": "1"}, {}, {})"),
         "tiles[0]: this \"$ref\" names nothing that fits here"},
        {Small(candies, R"(, "limit": 99999999999)"), "limit: this number does not fit"},
        {Small(candies, R"(, "goals": [{"amount": 3}])"), "goals[0]: a record here needs a \"$type\""},
        {Small(R"({"$type": "Rivoze.Source.Match3.CandyTile", "type": 77}, {}, {}, {})"),
         "tiles[0].type: no such choice: 77"},
        {Small(R"({"$type": "Rivoze.Source.Match3.SpecialBlockTileMulti", "type": "Freezer", "rootIndex": 0,
                   "coords": [{"X": 0, "Y": 0}, {"X": 5, "Y": 0}]}, {}, {}, {})"),
         "tiles[0].coords: the block doesn't stand in (5, 0)"},
        {Small(candies, R"(, "availableColors": ["RandomCandy"])"),
         "availableColors: this is no colour of its own: \"RandomCandy\""},
        {R"({"width": 1, "height": 1, "tiles": [null], "spawners": [{"Items": [{"Type": 1, "Detail": 9}]}]})",
         "spawners[0].Items[0].Detail: there is no such kind"},
        {R"({"width": 1, "height": 1, "tiles": [null], "spawners": [{}], "availableColors": ["Red"]})",
         "spawners: candies of more than one colour must fall in"},
        {R"({"width": 2, "height": 100000})", "height: a board has 1 to 32 cells each way"},
    };
    for (const auto& [text, fault] : faults) {
        const auto level = LevelFile::Read(text);
        EXPECT_FALSE(level);
        // Compares the whole message, so a change of wording or of path has to be made here too.
        EXPECT_EQ(Engine::Describe(level.error()), fault);
    }
}

TEST(LevelFileTest, ACopyHasRecordsOfItsOwnAndPlainSwaps) {
    Level level("3");
    auto wrap = std::make_shared<LevelGiftWrap>();
    wrap->elementType = ElementType::GiftWrap;
    wrap->layer = 1;
    // Set away from what the copy is expected to hold, as is the layer above; otherwise the checks
    // below would pass without showing that anything was reset.
    wrap->allowMultiDamage = true;
    level.tiles[5]->SetLevelElement(ElementType::GiftWrap, 5, wrap);
    level.goals = {std::make_shared<ReachScoreGoal>()};
    level.recordedSwaps->push_back({{1, 2}, {1, 3}, true});
    const Level copy = level;
    const auto& copied = dynamic_cast<const LevelGiftWrap&>(*copy.tiles[5]->elements->front());
    // The copy must own its wrap, or a change to one level would reach into the other.
    EXPECT_NE(&copied, wrap.get());
    // Layer 1 and the multiple damage stay behind with the original; the copied wrap starts with
    // neither.
    EXPECT_EQ(copied.layer, LevelElement::unsetLayer);
    EXPECT_FALSE(copied.allowMultiDamage);
    EXPECT_EQ(copy.goals.front()->ToString(), "Collect 1 Blue");
    // The swap was recorded with true in third place, yet the copy holds it as a plain one.
    EXPECT_FALSE(copy.recordedSwaps->front().useBooster);
}

}  // namespace
}  // namespace Rivoze::Source::Match3
