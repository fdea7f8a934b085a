/*
 * Plays moves on a board, saves them through the recorder and plays them back to compare the
 * boards. The recorder's mode decides whether moves are written down or made again, and it is set
 * before Play or RestartGame starts the board. Coordinates and the level's tiles both count from
 * the bottom row.
 */
#include "game/match3/board/SwapRecorder.h"

#include "game/match3/board/BoosterEffects.h"
#include "game/match3/board/SwapInput.h"
#include "tests/game/BoardTest.h"

namespace Rivoze::Source::Match3 {
namespace {

using Rows = std::vector<std::string>;
using Mode = SwapRecorder::Mode;

class SwapRecorderTest : public BoardTest {
protected:
    void Move(auto&& move) {
        move();
        runtime.RunFor(0.5);
        Rest();
    }
};

TEST_F(SwapRecorderTest, MovesMadeAgainEndInTheSameBoard) {
    const Rows before{"bgbyr", "gygby", "ybygb", "crbVg"};
    board->recorder.mode = Mode::Recording;
    Play(before);
    Move([&] { board->input.Swap({0, 3}, {1, 3}); });  // goes back
    Move([&] { board->input.Swap({1, 1}, {1, 2}); });
    Move([&] { board->input.Tap({3, 0}); });
    Move([&] {
        scene->EnableBoosterMode(BoosterType::Dart);
        board->boosters.AimAt(Coord{4, 0});
    });
    const Rows after = Seen();
    const std::string end = LevelFile::Write(board->recorder.PrintBoardToLevel());
    ASSERT_TRUE(board->recorder.MatchValidatorSaveLiveSwaps());
    ASSERT_TRUE(board->recorder.MatchValidatorSaveBoardState());
    EXPECT_EQ(runtime.files.Read("Resources/MatchValidation/VBSFiles/1_vbs.json"), end);

    const auto saved = LevelFile::Read(*runtime.files.Read("Resources/Levels/1.json"));
    ASSERT_TRUE(saved);
    // The first swap went back and is not recorded; the second swap, the tap and the dart make
    // three.
    EXPECT_EQ((*saved)->recordedSwaps->size(), 3u);
    EXPECT_EQ((*saved)->limit, 20) << "the level as it was, not as it stands";
    board->recorder.mode = Mode::Replaying;
    scene->RestartGame(*saved, false);
    runtime.RunFor(0.1);
    while (board->recorder.MovesRemaining()) runtime.RunFrame();
    EXPECT_EQ(Seen(), after);
    EXPECT_EQ(Faults(), "");
}

TEST_F(SwapRecorderTest, TheBoardIsALevelThatBeginsWhereThisOneIs) {
    const auto goal = std::make_shared<CollectCandyGoal>();
    goal->candyType = CandyColor::Yellow;
    goal->amount = 2;
    Play({"bgb", "gyg", "yby", "crb"}, {goal});
    Move([&] { board->input.Swap({1, 1}, {1, 2}); });
    const Level now = board->recorder.PrintBoardToLevel();
    EXPECT_EQ(now.limit, 19);
    // The swap lines up three yellows in the second row, so a goal of 2 falls to 2 - 3 = -1 and is
    // not held at zero.
    EXPECT_EQ(dynamic_cast<const AmountGoal&>(*now.goals[0]).amount, -1) << "one more than asked for";
    EXPECT_EQ(dynamic_cast<const CandyTile&>(*now.tiles[1]).type, CandyType::RedCandy);
    // Index 9 is x 0, y 3 in a board three wide (0 + 3 * 3). That is the top row, left empty once
    // the pieces above the match have fallen.
    EXPECT_TRUE(dynamic_cast<const EmptyTile*>(now.tiles[9].get()));
}

TEST_F(SwapRecorderTest, AnIdNeverLeadsToOtherFolders) {
    Play({"bgb"});
    // The id becomes part of a file name, as in 1_vbs.json, so both savers refuse one that is
    // empty, names the parent folder or holds a slash of either kind.
    for (const char* id : {"../1", "a/b", "..", "", "a\\b"}) {
        board->level->id = id;
        EXPECT_FALSE(board->recorder.MatchValidatorSaveBoardState()) << id;
        EXPECT_FALSE(board->recorder.MatchValidatorSaveLiveSwaps()) << id;
    }
    // Nor does one level's recording land in another's file.
    board->level->id = "2";
    EXPECT_FALSE(board->recorder.MatchValidatorSaveLiveSwaps());
}

}  // namespace
}  // namespace Rivoze::Source::Match3
