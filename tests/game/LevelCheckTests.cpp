/*
 * Runs the level checker over the game's own levels and over one small level that is spoilt in a
 * different way for each case. FaultsOf returns readable messages, so the tests expect either an
 * empty list or a message containing a given phrase. The shipped levels are also started in a
 * scene, compared with the pieces their lessons mention, and asked for by numbers beyond the last
 * one. Cells are numbered row by row, so in the small level, five cells wide, index 12 is (2, 2).
 */
#include "game/tools/LevelCheck.h"

#include <gmock/gmock.h>

#include "game/level/lessons/Lesson.h"
#include "game/match3/board/SwapSearch.h"
#include "game/match3/level/SpecialBlockType.h"
#include "tests/game/BoardTest.h"

namespace Rivoze::Source::Match3 {
namespace {

using Game::FaultsOf;
using testing::Contains;
using testing::HasSubstr;
using testing::IsEmpty;

class LevelCheckTest : public BoardTest {
protected:
    // Leaves the goal's block type at its default, which the message "asks for 2 Crate" below
    // shows to be the crate.
    static std::shared_ptr<Goal> Crates(int amount) {
        const auto goal = std::make_shared<CollectSpecialBlockGoal>();
        goal->amount = amount;
        return goal;
    }
    // Sound, with a crate in the middle.
    static Level Sound() {
        // Holds one crate and a goal for exactly one, so raising the goal to 2 is enough to make
        // it impossible. Purple stays out of the colours for the same reason: a single purple
        // candy is then a fault.
        Level level = Draw({".....", ".....", "..c..", "....."}, {Crates(1)}, true);
        level.availableColors = {CandyColor::Red, CandyColor::Green, CandyColor::Blue};
        return level;
    }
};

TEST_F(LevelCheckTest, EveryLevelOfTheGameCanBePlayed) {
    for (const std::string& file : runtime.content.List("Levels")) {
        SCOPED_TRACE(file);
        const std::string name = file.substr(std::string("Levels/").size());
        const auto level = LevelFile::Load(name);
        ASSERT_TRUE(level) << Engine::Describe(level.error());
        EXPECT_THAT(FaultsOf(**level), IsEmpty());
        // Each level gets a newly entered scene before it is started, so nothing is left over from
        // the level before.
        EnterScene();
        ASSERT_TRUE(scene->RestartGame(name, false));
        EXPECT_TRUE(board->swapSearch.IsAnyPossible()) << "no first move";
        // atoi gives 0 for a name that doesn't begin with a number, so such levels may carry an id
        // unlike their name.
        if (std::atoi(name.c_str()) > 0) {
            EXPECT_EQ((*level)->id, name);
        }
    }
}

TEST_F(LevelCheckTest, LessonsFindWhatTheyExplain) {
    for (const std::string& file : runtime.content.List("Levels")) {
        const std::string name = file.substr(std::string("Levels/").size());
        const auto lesson = Lesson::Load(name);
        // Levels without a lesson are normal and passed over.
        if (!lesson) continue;
        const std::string level = *runtime.content.Text(file);
        // Searches the raw text, with the closing quote attached so that the piece must end a JSON
        // string there. A page with an empty piece looks for a lone quote and passes.
        for (const LessonPage& page : lesson->pages) EXPECT_THAT(level, HasSubstr(page.piece + '"')) << file;
    }
}

TEST_F(LevelCheckTest, WhoHasWonThemAllPlaysTheSecondHalfAgain) {
    // Somebody is making another one.
    folder.Write("Levels/832.json", *runtime.content.Text("Levels/1"));
    // The levels run to 830 and then 416 to 830 repeat, 415 at a time: 831 - 415 = 416, 1245 - 415
    // = 830, and 1246 - 2 * 415 = 416. The extra 832 must not lengthen the run, since 831 is
    // absent.
    for (const auto& [number, played] :
         {std::pair("7", "7"), {"830", "830"}, {"831", "416"}, {"1245", "830"}, {"1246", "416"}}) {
        const auto level = LevelFile::LoadOrRepeat(number);
        ASSERT_TRUE(level);
        EXPECT_EQ((*level)->id, number) << "whatever file it comes from";
        (*level)->id = played;
        // With the id set to that of the level played, the written texts can be equal only if the
        // rest of what is written agrees too.
        EXPECT_EQ(LevelFile::Write(**level), LevelFile::Write(**LevelFile::Load(played))) << number;
    }
}

TEST_F(LevelCheckTest, BrokenLevelsAreRefused) {
    // Shows that the unspoilt level has no faults, so those found below come from the spoiling.
    EXPECT_THAT(FaultsOf(Sound()), IsEmpty());
    const struct {
        std::string fault;
        std::function<void(Level&)> spoil;
    } cases[] = {
        {"no move to make", [](Level& level) { level.limit = 0; }},
        {"asks for nothing", [](Level& level) { level.goals.clear(); }},
        {"two colours at least", [](Level& level) { level.availableColors->resize(1); }},
        {"needs Purple, which isn't listed", [](Level& level) { level.tiles[0] = Cell('p'); }},
        {"more than one life", [](Level& level) { static_cast<CandyTile&>(*level.tiles[0]).startHP = 2; }},
        {"CottonCandy has more lives than pictures at (2, 0)",
         [](Level& level) { level.tiles[2]->SetLevelElement(ElementType::CottonCandy, 2); }},
        {"asks for 2 Crate, but there are 1", [](Level& level) { level.goals = {Crates(2)}; }},
        {"nothing can fall into the cell at (0, 3)",
         [](Level& level) { level.spawners.assign(level.spawners.size(), std::nullopt); }},
        {"drop that doesn't exist", [](Level& level) { level.spawners[15]->items[0].detail = 17; }},
        {"no goal asks for Snowcone",
         [](Level& level) { level.tiles[0] = std::make_shared<MovingGoalLevelTile>(); }},
        {"a bear could never leave",
         [](Level& level) {
             const auto bear = std::make_shared<MovingGoalLevelTile>();
             bear->type = MovingGoalType::TeddyBear;
             level.tiles[12] = bear;
             // Bear and hole share column 2, with the hole in row 0, where the bear would have to
             // get out.
             level.tiles[2] = std::make_shared<HoleTile>();
         }},
        {"no goal asks for what comes from GumballMachine",
         [](Level& level) {
             const auto machine = std::make_shared<SpecialBlockTile>();
             machine->type = SpecialBlockType::GumballMachine;
             level.tiles[0] = machine;
         }},
        {"doesn't stand on all of its cells",
         [](Level& level) {
             const auto bottles = std::make_shared<SpecialBlockTileMulti>();
             bottles->type = SpecialBlockType::MilkBottles;
             bottles->rootIndex = 0;
             bottles->coords = {{0, 0}, {1, 0}, {0, 1}, {1, 1}};
             // The block claims four cells but is put into one; the other three keep their own
             // tiles.
             level.tiles[0] = bottles;
         }},
        {"a gift holds half a block",
         [](Level& level) {
             const auto bottles = std::make_shared<SpecialBlockTileMulti>();
             bottles->coords = {{0, 0}, {1, 0}};
             const auto gift = std::make_shared<LevelGiftWrap>();
             gift->coords = {{1, 0}};
             bottles->elements->push_back(gift);
             // Both cells hold the block, so it stands properly and the fault lies in the gift,
             // which covers just (1, 0) of the two.
             level.tiles[0] = level.tiles[1] = bottles;
         }},
    };
    for (const auto& [fault, spoil] : cases) {
        Level level = Sound();
        spoil(level);
        // Spoiling may cause further faults as well, so the expected one need only be among them.
        EXPECT_THAT(FaultsOf(level), Contains(HasSubstr(fault)));
    }
}

}  // namespace
}  // namespace Rivoze::Source::Match3
