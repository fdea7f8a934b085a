/*
 * Plays small boards, drawn as rows of letters, on which no swap can make a match, and checks what
 * the game does next: it shuffles once and goes on, or the level ends as out of moves. Each test
 * sets up a board with Play or PlayLevel, lets simulated time run, and only then reads board and
 * scene, because neither outcome is there at once. A level that has run out stays as it lies until
 * Continue is called.
 */
#include "game/match3/board/Shuffle.h"

#include "game/match3/board/AutoPlayer.h"
#include "game/match3/board/SwapInput.h"
#include "game/match3/board/SwapSearch.h"
#include "game/match3/matching/MatchSearch.h"
#include "tests/game/BoardTest.h"

namespace Rivoze::Source::Match3 {
namespace {

using ShuffleTest = BoardTest;

TEST_F(ShuffleTest, WhoHasNoMoveGetsOne) {
    const struct {
        const char* what;
        std::vector<std::string> rows;
    } cases[] = {
        {"other places are enough", {"gbb", "ccb"}},
        {"four colours in a row", {"bgry"}},
        {"around a corner", {"bgr", "ccy"}},
        {"colours that the level doesn't list", {"pbgp"}},
        {"what makes way has the colour that is wanted", {"bgrb", "cccc", "ygcb"}},
    };
    for (const auto& [what, rows] : cases) {
        // Ten seeds for each board, so that one lucky arrangement can't hide a shuffle that fails
        // with others. Seeding comes before Play, which makes a failing case repeatable by its
        // number.
        for (int seed = 0; seed < 10; ++seed) {
            SCOPED_TRACE(std::string(what) + ", " + std::to_string(seed));
            Engine::Randoms::Current().Seed(seed);
            Play(rows);
            const int before = board->shuffle.ShuffleCounter();
            ASSERT_FALSE(board->swapSearch.IsAnyPossible());
            runtime.RunFor(5);
            EXPECT_TRUE(board->swapSearch.IsAnyPossible());
            EXPECT_TRUE(board->matchSearch.GetBoardMatches().empty());
            EXPECT_EQ(board->shuffle.ShuffleCounter(), before + 1);
            // Moving candies about must not count as collecting them, so a match made on the way
            // would show here.
            EXPECT_EQ(board->gameState.collectedCandies[CandyColor::Blue], 0);
            EXPECT_EQ(scene->gameState, M3GameStates::Playing);
            EXPECT_EQ(Faults(), "");
        }
    }
}

TEST_F(ShuffleTest, ALevelThatHasEndedIsShuffledOnlyWhenItGoesOn) {
    const auto reds = std::make_shared<CollectCandyGoal>();
    reds->candyType = CandyColor::Red;
    // Swapping columns 2 and 3 of the upper row turns "rrbr" into "rrrb" and uses up the only
    // move. With a goal of 3 reds the level is won, with 99 it is lost.
    for (const auto& [amount, state] :
         {std::pair{3, M3GameStates::BonusMode}, {99, M3GameStates::OutOfMoves}}) {
        SCOPED_TRACE(amount);
        reds->amount = amount;
        Level level = Draw({"rrbr", "grgy"}, {reds});
        level.limit = 1;
        PlayLevel(level);
        const int before = board->shuffle.ShuffleCounter();
        ASSERT_TRUE(board->input.Swap({2, 1}, {3, 1}));
        runtime.RunFor(3);
        EXPECT_EQ(scene->gameState, state);
        EXPECT_EQ(board->shuffle.ShuffleCounter(), before);
    }
    // Continues the second case, the lost level, whose board is still the current one.
    scene->Continue();
    runtime.RunFor(3);
    EXPECT_TRUE(board->swapSearch.IsAnyPossible());
}

TEST_F(ShuffleTest, ALevelWithoutHopeEnds) {
    using enum M3GameStates;
    // Three candies of one colour aren't always needed: "bg", "yr" ends, but with a rocket in
    // place of the b the level goes on.
    const struct {
        const char* what;
        std::vector<std::string> rows;
        M3GameStates state;
    } cases[] = {
        {"too few candies", {"bg", "yr"}, OutOfMoves},
        {"too far apart", {"bcgc", "cccc", "ycrc"}, OutOfMoves},
        {"an orb with nothing to do", {"Oc", "cc"}, OutOfMoves},
        {"two orbs together", {"OO", "cc"}, Playing},
        {"a rocket", {"Hg", "yr"}, Playing},
    };
    for (const auto& [what, rows, state] : cases) {
        SCOPED_TRACE(what);
        Play(rows);
        runtime.RunFor(5);
        EXPECT_EQ(scene->gameState, state);
        EXPECT_EQ(board->currentLimit, 20);
    }
}

TEST_F(ShuffleTest, ALevelThatAllowsNoMoveEnds) {
    // The board itself has a move, since swapping the last two of "bbgb" lines up three. It's the
    // limit alone that ends the level, and a negative one counts like zero.
    for (const int limit : {0, -26}) {
        Level level = Draw({"bbgb", "gryr"});
        level.limit = limit;
        PlayLevel(level);
        runtime.RunFor(5);
        EXPECT_EQ(scene->gameState, M3GameStates::OutOfMoves) << limit;
    }
}

TEST_F(ShuffleTest, WhoPlaysOnGetsAnotherBoard) {
    Play({"bgcc", "cccc", "cccc", "cccc"}, {}, true);
    runtime.RunFor(5);
    ASSERT_EQ(scene->gameState, M3GameStates::OutOfMoves);
    scene->Continue();
    // The 20 moves that were left are kept and five are added.
    EXPECT_EQ(board->currentLimit, 25) << "what was left isn't lost";
    runtime.RunFor(10);
    EXPECT_EQ(scene->gameState, M3GameStates::Playing);
    EXPECT_TRUE(board->swapSearch.IsAnyPossible());
    EXPECT_EQ(Faults(), "");
}

// Two colours on a wide board match again with nearly every fall.
TEST_F(ShuffleTest, ACascadeEnds) {
    Level level = Draw(std::vector<std::string>(8, "........"), {}, true);
    level.availableColors = {CandyColor::Red, CandyColor::Green};
    PlayLevel(level);
    board->autoPlayer.Start();
    const auto isLost = [&] { return scene->gameState == M3GameStates::OutOfMoves; };
    // Stops after half an hour of simulated time, so a cascade without end fails the test instead
    // of hanging it.
    for (int second = 0; second < 1800 && !isLost(); ++second) runtime.RunFor(1);
    EXPECT_TRUE(isLost());
    board->autoPlayer.Stop();
}

}  // namespace
}  // namespace Rivoze::Source::Match3
