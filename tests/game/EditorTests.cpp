#include <gmock/gmock.h>

#include "engine/frame/AppState.h"
#include "engine/frame/Runtime.h"
#include "game/editor/BoardPainter.h"
#include "game/editor/EditedLevel.h"
#include "game/editor/EditorSession.h"
#include "game/editor/MovesPanel.h"
#include "game/editor/Palette.h"
#include "game/editor/SpawnerItems.h"
#include "game/match3/level/LevelFile.h"
#include "game/startup/GameComponents.h"
#include "tests/support/TestFolder.h"

namespace Rivoze::Source::Match3 {
namespace {

using testing::ElementsAre;

class EditorTest : public testing::Test {
protected:
    EditorTest() { Game::RegisterGameComponents(runtime.componentTypes); }

    static Brush BlockBrush(SpecialBlockType type, BrushMode mode = BrushMode::Tile) {
        return {BrushType::SpecialBlock, static_cast<int>(type), mode, 1};
    }
    static Brush LayerBrush(ElementType type, BrushMode mode = BrushMode::Tile) {
        return {BrushType::Element, static_cast<int>(type), mode, 1};
    }
    // Which cells hold what, the top row first: . for sweets.
    static std::vector<std::string> Seen(const Level& level) {
        std::vector<std::string> rows;
        for (int y = level.height - 1; y >= 0; --y) {
            std::string& row = rows.emplace_back();
            for (int x = 0; x < level.width; ++x) {
                const LevelTile* tile = level.GetTile(x, y);
                const bool isCovered = tile->GetMultiElementOnLayer(1);
                row += dynamic_cast<const SpecialBlockTileMulti*>(tile) ? 'B'
                       : dynamic_cast<const SpecialBlockTile*>(tile)    ? 'c'
                       : dynamic_cast<const HoleTile*>(tile)            ? ' '
                       : isCovered                                      ? 'w'
                       : tile->elements->empty()                        ? '.'
                                                                        : 'g';
            }
        }
        return rows;
    }
    static Level Board(int width, int height) {
        Level level("1");
        BoardSize().Change(level, width, height);
        return level;
    }
    static std::string Fault(const Level& level) {
        const auto read = LevelFile::Read(LevelFile::Write(level));
        return read ? "" : Engine::Describe(read.error());
    }

    Engine::Runtime runtime{
        {Engine::Clock::Source::Hand, {LOOPRIDE_SOURCE "/content", LOOPRIDE_BUILT_CONTENT}}};
};

TEST_F(EditorTest, EveryLevelSurvivesBeingOpenedAndSaved) {
    const TestFolder folder;
    EditedLevel edited(folder.path);
    int count = 0;
    // They are many, and made alike.
    constexpr int step = 7;
    for (; runtime.content.Exists("Levels/" + std::to_string(count * step + 1)); ++count) {
        const std::string name = std::to_string(count * step + 1);
        const auto before = LevelFile::Load(name);
        ASSERT_TRUE(before);
        ASSERT_TRUE(edited.Open(name));
        EXPECT_TRUE(edited.IsSaved());
        const int width = (*before)->width, height = (*before)->height;
        edited.Resize(width - 1, height - 2);
        edited.Resize(width + 1, height - 1);
        edited.Undo();
        edited.Resize(width, height);
        EXPECT_TRUE(edited.IsSaved()) << "what the smaller board has cut is back";
        ASSERT_TRUE(edited.Save());
        EXPECT_EQ(folder.Read(name + ".json"), LevelFile::Write(**before) + '\n');
    }
    EXPECT_GT(count, 50);
}

TEST_F(EditorTest, StepsCanBeTakenBackAndNothingUnplayableIsSaved) {
    const TestFolder folder;
    EditedLevel edited(folder.path);
    for (const char* name : {"", "../1", "a/b", "."}) EXPECT_FALSE(edited.Open(name)) << name;
    ASSERT_TRUE(edited.Open("2001"));
    const std::string begun = edited.Copy();
    // What older copies lost.
    edited.Change([](Level& level) {
        level.goals.push_back(std::make_shared<ReachScoreGoal>());
        level.recordedSwaps->push_back({{1, 1}, {2, 1}, true, BoosterType::Mallet});
    });
    EXPECT_FALSE(edited.Change([](Level&) {})) << "that was no step";
    const std::string changed = edited.Copy();
    edited.Undo();
    EXPECT_EQ(edited.Copy(), begun);
    edited.Redo();
    EXPECT_EQ(edited.Copy(), changed);
    EXPECT_FALSE(edited.CanRedo());

    ASSERT_TRUE(edited.Save());
    edited.Change([](Level& level) { level.availableColors = {CandyColor::Red}; });
    EXPECT_NE(edited.Fault(), "");
    EXPECT_FALSE(edited.Save());
    edited.Discard();
    EXPECT_EQ(edited.Copy(), changed);
    edited.Undo();
    EXPECT_NE(edited.Fault(), "") << "even that can be had back";

    ASSERT_TRUE(edited.Open("2002"));
    edited.Paste(changed);
    EXPECT_EQ(edited.Get().id, "2002");
    EXPECT_EQ(edited.Get().goals.size(), 2u);
}

TEST_F(EditorTest, NothingIsLostThatWasNotSaved) {
    const TestFolder folder;
    EditedLevel edited(folder.path);
    ASSERT_TRUE(edited.Open("2001"));
    const int width = edited.Get().width, height = edited.Get().height;
    edited.Change([&](Level& level) {
        BoardPainter(level).Paint(BlockBrush(SpecialBlockType::Crate, BrushMode::Column), {width - 1, 0});
    });
    const std::string painted = edited.Copy();
    edited.Resize(width - 1, height);
    edited.Resize(width, height);
    EXPECT_EQ(edited.Copy(), painted) << "the last column is back";

    ASSERT_TRUE(edited.Open("2002"));
    ASSERT_TRUE(edited.Open("2001"));
    EXPECT_EQ(edited.Copy(), painted);
    EXPECT_TRUE(edited.CanUndo());

    // In the next run.
    const auto unsaved = edited.Unsaved();
    ASSERT_EQ(unsaved.size(), 1u);
    EditedLevel later(folder.path);
    later.TakeUp("2001", unsaved.at("2001"));
    EXPECT_EQ(later.Copy(), painted);
    EXPECT_FALSE(later.IsSaved());
    ASSERT_TRUE(later.Save());
    EXPECT_TRUE(later.Unsaved().empty());
}

TEST_F(EditorTest, UnsavedWorkOutlivesRunsThatBeginInTheEditorsScene) {
    const TestFolder folder;
    {
        EditorSession session;
        session.Begin(folder.path, "2001");
        session.Resize(5, 5);
        Engine::AppState::Current().quits();
    }
    {
        const EditorSession session;
        Engine::AppState::Current().quits();
    }
    EditorSession session;
    session.Begin(folder.path, "2001");
    EXPECT_EQ(session.level.Get().width, 5);
}

TEST_F(EditorTest, BrushesPaintWholeThings) {
    Level level = Board(5, 4);
    BoardPainter painter(level);
    EXPECT_TRUE(painter.Paint(BlockBrush(SpecialBlockType::Crate, BrushMode::Row), {2, 3}));
    EXPECT_TRUE(painter.Paint(LayerBrush(ElementType::Grass, BrushMode::Column), {4, 0}));
    EXPECT_TRUE(painter.Paint(BlockBrush(SpecialBlockType::PopcornBucket), {0, 0}));
    EXPECT_FALSE(painter.Paint(BlockBrush(SpecialBlockType::PopcornBucket), {1, 1})) << "one stands there";
    EXPECT_FALSE(painter.Paint(BlockBrush(SpecialBlockType::PopcornBucket), {4, 0}))
        << "half of it is outside";
    EXPECT_THAT(Seen(level), ElementsAre("ccccc", "....g", "BB..g", "BB..g"));
    EXPECT_EQ(Fault(level), "");

    // Under one cell of a block the whole block goes.
    EXPECT_TRUE(painter.Paint(BlockBrush(SpecialBlockType::Crate), {1, 1}));
    EXPECT_THAT(Seen(level), ElementsAre("ccccc", "....g", ".c..g", "....g"));

    Brush parcel = LayerBrush(ElementType::GiftWrap);
    parcel.size = {2, 2};
    EXPECT_TRUE(painter.Paint(parcel, {2, 0}));
    EXPECT_FALSE(painter.Paint(parcel, {3, 1}));
    EXPECT_THAT(Seen(level), ElementsAre("ccccc", "....g", ".cwwg", "..wwg"));
    EXPECT_EQ(Fault(level), "");
    EXPECT_TRUE(painter.Paint({BrushType::Hole}, {3, 0}));
    EXPECT_THAT(Seen(level), ElementsAre("ccccc", "....g", ".c..g", "... g"));

    // A parcel holds a block as a whole, and stays when the block goes.
    EXPECT_TRUE(painter.Paint(BlockBrush(SpecialBlockType::PopcornBucket), {0, 1}));
    EXPECT_FALSE(painter.Paint(parcel, {1, 1}));
    EXPECT_TRUE(painter.Paint(parcel, {0, 1}));
    EXPECT_TRUE(painter.Paint({BrushType::Candy, static_cast<int>(CandyType::RandomCandy)}, {0, 1}));
    EXPECT_THAT(Seen(level), ElementsAre("ccccc", "ww..g", "ww..g", "... g"));
    EXPECT_EQ(Fault(level), "");
    EXPECT_TRUE(painter.Paint(LayerBrush(ElementType::None), {0, 1}));

    const Brush machine = BlockBrush(SpecialBlockType::ConfettiMachine);
    EXPECT_TRUE(painter.PaintConfettiMachine(machine, {3, 2}, {0, 2}));
    EXPECT_FALSE(painter.PaintConfettiMachine(machine, {2, 1}, {2, 2}));
    EXPECT_THAT(Seen(level), ElementsAre("ccccc", "BBBBg", "....g", "... g"));
    EXPECT_EQ(dynamic_cast<const ConfettiMachineTileMulti*>(level.GetTile(0, 2))->direction,
              CardinalDirection::Left);
    EXPECT_EQ(Fault(level), "");
}

TEST_F(EditorTest, AnotherSizeKeepsWhatFits) {
    Level level = Board(4, 4);
    BoardPainter painter(level);
    BoardSize size;
    painter.Paint(BlockBrush(SpecialBlockType::PopcornBucket), {0, 1});
    painter.Paint(BlockBrush(SpecialBlockType::PopcornBucket), {2, 0});
    level.spawners[level.Index(1, 3)]->queue.push_back(std::make_shared<PowerupTile>());
    size.Change(level, 3, 5);
    EXPECT_THAT(Seen(level), ElementsAre("...", "...", "BB.", "BB.", "..."));
    EXPECT_EQ(Fault(level), "");
    ASSERT_TRUE(level.spawners[level.Index(1, 4)]);
    EXPECT_EQ(level.spawners[level.Index(1, 4)]->queue.size(), 1u);
    EXPECT_FALSE(level.spawners[level.Index(1, 3)]) << "things fall from the top";
    size.Change(level, 6, 2);
    EXPECT_THAT(Seen(level), ElementsAre("..BB..", "..BB.."));
    EXPECT_TRUE(level.spawners[level.Index(5, 1)]);
    EXPECT_EQ(Fault(level), "");
    // What lies in the way of a block by now stays.
    size.Change(level, 3, 2);
    painter.Paint({BrushType::Hole}, {2, 1});
    size.Change(level, 4, 4);
    EXPECT_THAT(Seen(level), ElementsAre("....", "BB..", "BB .", "...."));
    EXPECT_EQ(Fault(level), "");
}

TEST_F(EditorTest, WhatFallsInComesFromBelowTheHoles) {
    const TestFolder folder;
    EditedLevel edited(folder.path);
    ASSERT_TRUE(edited.Open("2001"));
    edited.Resize(3, 4);
    const auto spawners = [&] {
        std::string rows;
        for (int x = 0; x < 3; ++x) {
            for (int y = 0; y < 4; ++y) {
                if (edited.Get().spawners[edited.Get().Index(x, y)]) rows += std::to_string(y);
            }
            rows += ' ';
        }
        return rows;
    };
    const auto paint = [&](BrushType type, BrushMode mode, Coord cell) {
        edited.Change([&](Level& level) {
            BoardPainter(level).Paint({type, static_cast<int>(CandyType::RandomCandy), mode}, cell);
        });
        EXPECT_EQ(edited.Fault(), "");
        return spawners();
    };
    EXPECT_EQ(spawners(), "3 3 3 ");
    EXPECT_EQ(paint(BrushType::Hole, BrushMode::Tile, {1, 2}), "3 3 3 ");
    EXPECT_EQ(paint(BrushType::Hole, BrushMode::Row, {0, 3}), "2 1 2 ");
    EXPECT_EQ(paint(BrushType::Hole, BrushMode::Column, {2, 0}), "2 1  ");
    EXPECT_EQ(paint(BrushType::Candy, BrushMode::Row, {0, 3}), "3 3 3 ");
    EXPECT_EQ(paint(BrushType::Hole, BrushMode::Row, {0, 3}), "2 1  ");
    edited.Change([](Level& level) {
        BoardPainter(level).Paint(
            {BrushType::SpecialBlock, static_cast<int>(SpecialBlockType::PopcornBucket)}, {0, 2});
    });
    EXPECT_EQ(edited.Fault(), "");
    EXPECT_EQ(spawners(), "3 3  ") << "a large block fills holes as well";
    edited.Undo();
    EXPECT_EQ(paint(BrushType::Candy, BrushMode::Row, {0, 3}), "3 3 3 ");
    edited.Change([](Level& level) {
        BoardPainter(level).PaintSpawner(LevelSpawner(0, 0), BrushMode::Row, {0, 2});
    });
    EXPECT_EQ(spawners(), "23 3 3 ");
    // Older files may have one there.
    edited.Change([](Level& level) { level.spawners[level.Index(1, 2)].emplace(1, 2); });
    EXPECT_EQ(edited.Fault(), "a spawner stands in the hole of column 2, row 3");
}

TEST_F(EditorTest, NothingOpensInsteadOfADamagedLevel) {
    const TestFolder folder;
    folder.Write("2001.json", "{");
    runtime.preferences.Set("lastEditedLevel", "2001");
    EditorSession session;
    EXPECT_THROW(session.Begin(folder.path, "2001"), std::runtime_error);
    // Whoever names none gets another, and hears why.
    session.Begin(folder.path, "");
    EXPECT_EQ(session.level.Name(), "1");
    EXPECT_NE(session.TakeNews().find("Level 2001 is damaged"), std::string::npos);
    EXPECT_EQ(folder.Read("2001.json"), "{");
}

TEST_F(EditorTest, MovesAreTypedAsTheyAreRead) {
    for (const char* text : {"3,4 3,5", "0,11", "Mallet 3,4", "Tornado"}) {
        const auto move = MoveText::Read(text);
        ASSERT_TRUE(move) << text;
        EXPECT_EQ(MoveText::Write(*move), text);
    }
    EXPECT_EQ(MoveText::Write(*MoveText::Read("3 4 3 5")), "3,4 3,5");
    for (const char* text : {"", "3", "3,4 5", "3,4 x", "Hammer 3,4", "Mallet", "Tornado 1,1"})
        EXPECT_FALSE(MoveText::Read(text)) << text;
}

TEST_F(EditorTest, ChancesAlwaysShareTheWhole) {
    LevelSpawner spawner(0, 0);
    const auto chances = [&] {
        std::vector<int> percents;
        for (const auto& item : spawner.items)
            percents.push_back(static_cast<int>(std::lround(item.chance * 100)));
        return percents;
    };
    SpawnerItems::Remove(spawner, 0);
    EXPECT_THAT(chances(), ElementsAre(100)) << "something must fall";
    SpawnerItems::Add(spawner, {});
    SpawnerItems::SetChance(spawner, 0, 0.85f);
    EXPECT_THAT(chances(), ElementsAre(85, 15));
    SpawnerItems::Add(spawner, {});
    EXPECT_THAT(chances(), ElementsAre(33, 33, 33));
    SpawnerItems::SetChance(spawner, 1, 1);
    EXPECT_THAT(chances(), ElementsAre(0, 100, 0));
    SpawnerItems::SetChance(spawner, 1, 0.5f);
    EXPECT_THAT(chances(), ElementsAre(25, 50, 25));
    SpawnerItems::Add(spawner, {});
    for (int percent = 26; percent <= 70; ++percent)
        SpawnerItems::SetChance(spawner, 0, static_cast<float>(percent) / 100);
    EXPECT_THAT(chances(), ElementsAre(70, 10, 10, 10)) << "step by step";
}

TEST_F(EditorTest, ThePaletteShowsAllThatCanStandOnABoard) {
    for (const PalettePage& page : MakePalette()) {
        EXPECT_FALSE(page.entries.empty()) << page.name;
        for (const PaletteEntry& entry : page.entries)
            EXPECT_TRUE(runtime.sprites.Contains(entry.picture))
                << entry.name << ": " << entry.picture.Text();
    }
    EXPECT_EQ(PaletteEntry{.name = "TeddyBearBasket"}.ForPeople(), "Teddy bear basket");
    EXPECT_EQ(PaletteEntry{.name = "TNT"}.ForPeople(), "TNT");
}

TEST_F(EditorTest, TheLastBrushIsAtHandInTheNextRun) {
    const struct {
        BrushType type;
        int detail, health;
        BrushType taken;
    } cases[] = {
        {BrushType::Hole, 0, 1, BrushType::Hole},
        {BrushType::Spawner, static_cast<int>(SpawnerBrush::Erase), 1, BrushType::Spawner},
        {BrushType::Element, static_cast<int>(ElementType::None), 1, BrushType::Element},
        {BrushType::SpecialBlock, static_cast<int>(SpecialBlockType::Crate), 2, BrushType::SpecialBlock},
        {BrushType::SpecialBlock, 999, 1, BrushType::Candy},
    };
    for (const auto& [type, detail, health, taken] : cases) {
        runtime.preferences.Set("lastBrushTypeIndex", static_cast<int>(type));
        runtime.preferences.Set("lastBrushDetailIndex", detail);
        runtime.preferences.Set("lastBrushHealthValue", health);
        const EditorSession session;
        EXPECT_EQ(session.brush.type, taken);
        EXPECT_EQ(session.brush.health, health);
        if (taken == type) {
            EXPECT_EQ(session.brush.detail, detail);
        }
    }
}

}  // namespace
}  // namespace Rivoze::Source::Match3
