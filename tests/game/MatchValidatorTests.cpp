#include "game/tools/MatchValidator.h"

#include <gmock/gmock.h>

#include "engine/core/Journal.h"
#include "engine/frame/Runtime.h"
#include "game/match3/level/LevelFile.h"
#include "game/match3/level/LevelHelper.h"
#include "game/startup/Startup.h"
#include "tests/support/TestFolder.h"

namespace Rivoze::Source::Match3 {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// A game whose content begins with a folder of the test's own.
struct Game {
    explicit Game(const TestFolder& folder)
        : runtime({Engine::Clock::Source::Hand,
                   {folder.path, LOOPRIDE_SOURCE "/content", LOOPRIDE_BUILT_CONTENT}}) {
        ::Game::Prepare(runtime);
    }
    Engine::Runtime runtime;
    MatchValidator validator{runtime};
};

TEST(MatchValidatorTest, ARecordHoldsUntilARuleOfTheBoardChanges) {
    Engine::Journal::Instance().SetEcho(false);
    const TestFolder folder;
    const std::string level = "samples/Crate";
    {
        Game game(folder);
        EXPECT_FALSE(game.validator.Validate(level)) << "never recorded";
        EXPECT_FALSE(game.validator.Validate("samples/None"));
        const auto record = game.validator.Record(level, 4);
        ASSERT_TRUE(record);
        EXPECT_EQ(record->recordedSwaps->size(), 4u);
        folder.Write("MatchValidation/VBSFiles/" + level + "_vbs.json", LevelFile::Write(*record));
        for (int again = 0; again < 2; ++again) {
            const auto changes = game.validator.Validate(level);
            ASSERT_TRUE(changes);
            EXPECT_THAT(*changes, IsEmpty());
        }
    }
    std::string crate = *Engine::ReadWholeFile(LOOPRIDE_SOURCE "/content/templates/pieces/Crate.json");
    const std::string health = "\"startHealth\"";
    crate.insert(crate.find(health), "\"canNearbyMatchDamage\": false, ");
    folder.Write("templates/pieces/Crate.json", crate);
    Game changed(folder);
    const auto changes = changed.validator.Validate(level);
    ASSERT_TRUE(changes);
    EXPECT_THAT(*changes, Contains(HasSubstr("instead of")));
}

TEST(LevelHelperTest, DifferencesAreToldAsPeopleCount) {
    const Level level("1");
    const auto changes = [&](auto edit, LevelHelper::Rules rules = {}) {
        Level other("another");
        edit(other);
        return LevelHelper::Differences(level, other, rules);
    };
    EXPECT_THAT(changes([](Level& other) { other.recordedSwaps->emplace_back(); }), IsEmpty());
    EXPECT_THAT(changes([](Level& other) { other.limit = 19; }), ElementsAre("limit is 19 instead of 20"));
    const auto paintCandy = [](Level& other) {
        dynamic_cast<CandyTile&>(*other.tiles[other.Index(2, 1)]).type = CandyType::RedCandy;
    };
    EXPECT_THAT(changes(paintCandy),
                ElementsAre("column 3, row 2: type is \"RedCandy\" instead of \"RandomCandy\""));
    EXPECT_THAT(changes(paintCandy, {.areCandiesEquivalent = true}), IsEmpty());
    EXPECT_THAT(changes([](Level& other) { other.tiles[0] = std::make_shared<PowerupTile>(); },
                        {.areCandiesEquivalent = true}),
                ElementsAre("column 1, row 1 is PowerupTile instead of CandyTile"));
    const auto queue = [](Level& other) {
        other.spawners.back()->queue.push_back(std::make_shared<CandyTile>());
    };
    EXPECT_THAT(changes(queue), ElementsAre("column 9, row 11: spawner: Queue has 1 entries instead of 0"));
    EXPECT_THAT(changes(queue, {.shouldCheckQueue = false}), IsEmpty());
    EXPECT_THAT(changes([](Level& other) { other.goals.push_back(other.goals[0]); }),
                ElementsAre("goals has 2 entries instead of 1"));
}

}  // namespace
}  // namespace Rivoze::Source::Match3
