#include "tests/game/BoardTest.h"

#include "engine/draw/SpriteRenderer.h"
#include "game/match3/board/AutoPlayer.h"
#include "game/match3/board/HintTile.h"
#include "game/match3/board/SwapInput.h"
#include "game/match3/pieces/Element.h"
#include "game/match3/pieces/LayerConstants.h"
#include "tests/support/SoundListener.h"

namespace Rivoze::Source::Match3 {
namespace {

using Rows = std::vector<std::string>;

TEST_F(BoardTest, SwapsMakeWhatTheirShapeEarns) {
    const struct {
        const char* what;
        Rows before;
        Coord from, to;
        Rows after;
    } cases[] = {
        {"three vanish", {"ybg", "yrb", "rgr"}, {1, 0}, {1, 1}, {"---", "ybg", "ygb"}},
        {"four in a row", {"ybgb", "ygrb", "rrgr"}, {2, 0}, {2, 1}, {"--g-", "ybgb", "ygVb"}},
        {"four upright", {"grg", "bry", "ygr", "grb"}, {1, 1}, {2, 1}, {"g-g", "b-y", "y-g", "gHb"}},
        {"five in a row", {"ygybp", "ybrpy", "rrgrr"}, {2, 0}, {2, 1}, {"--y--", "yggbp", "ybOpy"}},
        {"a block of four", {"ybg", "rrb", "rgr"}, {1, 0}, {2, 0}, {"--g", "-bb", "yWg"}},
        {"a T", {"brb", "yrg", "rgr", "brb"}, {1, 1}, {1, 0}, {"---", "b-b", "yTg", "bgb"}},
        {"nothing", {"gbgg", "ryby", "yyrb"}, {0, 0}, {0, 1}, {"gbgg", "ryby", "yyrb"}},
        {"a crate breaks beside it",
         {"ybg", "yrb", "rgr", "bcb"},
         {1, 1},
         {1, 2},
         {"---", "y-g", "ybb", "bgb"}},
    };
    for (const auto& [what, before, from, to, after] : cases) {
        SCOPED_TRACE(what);
        Play(before);
        board->input.Swap(from, to);
        runtime.RunFor(0.5);
        Rest();
        EXPECT_EQ(Seen(), after);
    }
    EXPECT_EQ(Faults(), "");
}

TEST_F(BoardTest, EachRoundOfACascadeSoundsHigher) {
    auto output = std::make_unique<Engine::SoundListener>();
    const Engine::SoundListener& heard = *output;
    Engine::SoundMixer mixer(std::move(output));
    runtime.templates.Make("sound/AudioManager");
    mixer.LoadBank("sb_gp_match");
    // Three upright vanish, and the blue one above them comes down between two others.
    Play({"ybg", "rgy", "yrg", "brb"});
    board->input.Swap({0, 2}, {1, 2});
    for (int frame = 0; frame < 3 * 60; ++frame) {
        runtime.RunFrame();
        mixer.Run();
    }
    std::vector<float> pitches;
    for (const auto& channel : heard.channels) {
        if (channel.name.starts_with("sfx_gp_tile_match_three")) pitches.push_back(channel.pitch);
    }
    ASSERT_EQ(pitches.size(), 2u);
    EXPECT_EQ(pitches[0], 1);
    EXPECT_GT(pitches[1], 1);
}

TEST_F(BoardTest, AutoPlayEndsLevelsWithoutAFault) {
    for (int seed = 0; seed < 5; ++seed) {
        SCOPED_TRACE(seed);
        Engine::Randoms::Current().Seed(seed);
        const auto goal = std::make_shared<CollectCandyGoal>();
        goal->candyType = CandyColor::Red;
        goal->amount = 30;
        Play(Rows(9, "........."), {goal}, true);
        board->autoPlayer.Start();
        bool hasEnded = false;
        scene->onLevelEnded.Subscribe([&](bool) { hasEnded = true; });
        scene->onOutOfMoves.Subscribe([&] { hasEnded = true; });
        for (int frame = 0; frame < 300 * 60 && !hasEnded; ++frame) runtime.RunFrame();
        EXPECT_TRUE(hasEnded) << "state " << static_cast<int>(scene->gameState) << ", " << board->currentLimit
                              << " moves left";
        for (const GridSpace& cell : board->grid.Cells()) {
            if (!cell.tile) continue;
            EXPECT_EQ(cell.tile->GetCoord(), (Coord{cell.x, cell.y}));
        }
    }
    EXPECT_EQ(Faults(), "");
}

TEST_F(BoardTest, AGoalThatIsReachedAfterTheLastMoveStillWins) {
    const auto goal = std::make_shared<CollectCandyGoal>();
    goal->candyType = CandyColor::Red;
    goal->amount = 1;
    Play(Rows(9, "........."), {goal}, true);
    board->currentLimit = 0;
    scene->CheckEndGame();
    ASSERT_EQ(scene->gameState, M3GameStates::OutOfMoves);
    board->gameState.AddCandy(CandyColor::Red);
    runtime.RunFor(1);
    EXPECT_EQ(scene->gameState, M3GameStates::BonusMode);
}

TEST_F(BoardTest, HintsHaveTheirFrameInEveryLevel) {
    // The second level takes its frames out of the pool to which those of the first went.
    for (int level = 0; level < 2; ++level) {
        Play({"ybg", "yrb", "rgr"});
        runtime.RunFor(2.5);
        int filled = 0;
        for (const auto* tile : board->boardCenter->GetAllInChildren<HintTile>()) {
            filled += tile->Object().IsActive();
            for (const auto* picture : tile->Object().GetAllInChildren<Engine::SpriteRenderer>(true))
                EXPECT_GT(picture->order, LayerConstants::BoardElementUnder) << "a lawn hides the hint";
        }
        EXPECT_EQ(filled, 3);
    }
}

TEST_F(BoardTest, APieceTakenWhileItCameInIsWholeTheNextTime) {
    Play({"bgrygb", "ygbryb", "bgrygb", "rHgbry"}, {}, true);
    runtime.RunFor(1);
    ASSERT_TRUE(board->input.Tap({1, 0}));
    int cut = 0;
    const auto countCut = [&] {
        cut = 0;
        for (const auto* picture : board->boardCenter->GetAllInChildren<Engine::SpriteRenderer>())
            cut += picture->mask.mode == Engine::DrawList::Mask::Mode::Inside;
    };
    for (int frame = 0; frame < 60 && cut == 0; ++frame) runtime.RunFrame(), countCut();
    ASSERT_GT(cut, 0);
    Play({"bgrygb", "ygbryb", "bgrygb", "rygbry"});
    countCut();
    EXPECT_EQ(cut, 0);
}

}  // namespace
}  // namespace Rivoze::Source::Match3
