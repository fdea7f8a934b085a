/*
 * Checks the lessons that teach moves on the match-3 board. The first two tests have LessonBoard
 * prepare a drawn board and inspect the move it returns. The next two enter the real scene, run
 * the clock for two seconds and read the game state, because a lesson shows itself there by time
 * passing. The last one goes through the lesson files and needs no board.
 */
#include "engine/core/EnumNames.h"
#include "game/level/lessons/LessonBoard.h"
#include "game/level/lessons/Match3FtueManager.h"
#include "game/match3/board/BoardPieces.h"
#include "game/match3/board/SwapInput.h"
#include "localization/Localizer.h"
#include "tests/game/BoardTest.h"

namespace Rivoze::Source::Match3 {
namespace {

using LessonTest = BoardTest;
using Rows = std::vector<std::string>;

TEST_F(LessonTest, SwapsMakeWhatTheyTeach) {
    const struct {
        LessonShape shape;
        std::vector<PowerupType> made;
    } cases[] = {
        {LessonShape::Match, {}},
        {LessonShape::Rocket, {PowerupType::HorizontalFirework, PowerupType::VerticalFirework}},
        {LessonShape::WingedBomb, {PowerupType::WingedBomb}},
        {LessonShape::TNT, {PowerupType::TNT}},
        {LessonShape::ColorOrb, {PowerupType::ColorOrb}},
    };
    for (const auto& [shape, made] : cases) {
        for (int seed = 0; seed < 5; ++seed) {
            SCOPED_TRACE(std::string(Engine::NameOf(shape)) + ", seed " + std::to_string(seed));
            // Seeding comes before Play and Prepare, so what they draw at random repeats for the
            // seed that the trace names.
            Engine::Randoms::Current().Seed(seed);
            Play(std::vector<std::string>(7, "......."));
            const auto move = LessonBoard(*board).Prepare({.text = "", .swap = shape});
            ASSERT_TRUE(move);
            EXPECT_TRUE(board->input.Swap(move->from, move->to));
            runtime.RunFor(0.5);
            Rest();
            const auto powerups = board->pieces.GetPowerups();
            // Stops the test when one list is empty and the other isn't, which makes powerups[0]
            // below valid. A rocket may come out in either direction, so its case lists two types.
            ASSERT_EQ(powerups.empty(), made.empty());
            if (!made.empty()) {
                EXPECT_TRUE(std::ranges::find(made, powerups[0]->type) != made.end());
            }
        }
    }
}

TEST_F(LessonTest, AnOrbMeetsAColorThatTheLevelAsksFor) {
    const auto goal = std::make_shared<CollectCandyGoal>();
    goal->candyType = CandyColor::Purple;
    goal->amount = 9;
    // The first board has a purple candy beside the orb, the second has none at all. The move must
    // end on purple both times, so Prepare can't just pick a neighbour that is already there.
    for (const Rows& rows : {Rows{"rbr", "gOp", "rgr"}, Rows{"rbr", "gOy", "rgr"}}) {
        Play(rows, {goal});
        const auto move = LessonBoard(*board).Prepare({.text = "", .fire = PowerupType::ColorOrb});
        ASSERT_TRUE(move);
        EXPECT_EQ(board->grid.GetCandy(move->to.x, move->to.y)->color, CandyColor::Purple);
    }
}

TEST_F(LessonTest, OnlyItsMoveIsTakenAndItIsGivenOnce) {
    auto& progress = Game::GlobalManager::Instance().playerData.matchFtueLevelIndex;
    progress.Set(0);
    EnterScene();
    runtime.RunFor(2);
    ASSERT_EQ(scene->gameState, M3GameStates::Ftue);
    // Swap's bool adds 1 for an accepted move. The game clock stands still during these loops.
    int numTaken = 0;
    for (int x = 0; x + 1 < board->Width(); ++x) {
        for (int y = 0; y < board->Height(); ++y) numTaken += board->input.Swap({x, y}, {x + 1, y});
        for (int y = 0; y + 1 < board->Height(); ++y) numTaken += board->input.Swap({x, y}, {x, y + 1});
    }
    EXPECT_EQ(numTaken, 1);
    scene->ftueManager->Close();
    scene->ftueManager->onFtueComplete();
    EXPECT_EQ(progress.Get(), 1);
    // The first visit moved the stored progress from 0 to 1, so the same scene now has to go
    // straight to play.
    EnterScene();
    runtime.RunFor(2);
    EXPECT_EQ(scene->gameState, M3GameStates::Playing);
}

TEST_F(LessonTest, NobodyIsTaughtABoosterThatIsClosed) {
    EnterScene(14);
    runtime.RunFor(2);
    EXPECT_TRUE(scene->ftueManager->FtueActive());
    // The visit above proves that level 14 has a lesson; after this flag is cleared, the same
    // level must start without one.
    Game::GlobalManager::Instance().featureUnlockData.AddFeatureFlag(Game::FeatureNames::Dart, false);
    EnterScene(14);
    runtime.RunFor(2);
    EXPECT_FALSE(scene->ftueManager->FtueActive());
    EXPECT_EQ(scene->gameState, M3GameStates::Playing);
}

TEST_F(LessonTest, EveryPageHasItsText) {
    for (const std::string& file : runtime.content.List("tutorials")) {
        // Keeps what follows the last slash. Without a slash, npos + 1 wraps to 0 and the whole
        // name remains.
        const auto lesson = Lesson::Load(file.substr(file.rfind('/') + 1));
        ASSERT_TRUE(lesson) << file;
        // A missing translation is recognised by the key coming back unchanged.
        for (const LessonPage& page : lesson->pages)
            EXPECT_NE(Vuderaz::Localization::Localizer::Localize(page.text).text, page.text) << file;
    }
}

}  // namespace
}  // namespace Rivoze::Source::Match3
