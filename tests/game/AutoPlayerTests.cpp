#include "game/match3/board/AutoPlayer.h"

#include "game/match3/board/LevelMoves.h"
#include "game/tools/LevelMeasure.h"
#include "tests/game/BoardTest.h"

namespace Rivoze::Source::Match3 {
namespace {

using Skill = AutoPlayer::Skill;

class AutoPlayerTest : public BoardTest {
protected:
    // How many moves each of some games of a level took.
    float MovesToWin(const std::string& level, Skill skill) {
        constexpr int games = 20, mostMoves = 300;
        int moves = 0;
        board->givesGifts = false;
        for (int seed = 0; seed < games; ++seed) {
            Engine::Randoms::Current().Seed(seed);
            EXPECT_TRUE(scene->RestartGame(level, false));
            board->autoPlayer.Start(skill, mostMoves);
            while (!scene->IsGameFinished() && board->movesPlayed < mostMoves) runtime.RunFrame();
            moves += board->movesPlayed;
        }
        return static_cast<float>(moves) / games;
    }
};

TEST_F(AutoPlayerTest, SkillShows) {
    for (const std::string level : {"1", "2", "3", "samples/Crate", "samples/ColorCrate"}) {
        const float weak = MovesToWin(level, Skill::Weak), usual = MovesToWin(level, Skill::Usual),
                    good = MovesToWin(level, Skill::Good);
        EXPECT_LT(good, usual) << level;
        EXPECT_LT(usual, weak) << level;
    }
}

TEST_F(AutoPlayerTest, ItGoesOnWhereAnOrbHasNoCandies) {
    Play({"ccccc", "cOTHc", "ccccc"});
    board->autoPlayer.Start(AutoPlayer::Skill::Usual, 0);
    runtime.RunFor(5);
    EXPECT_GT(board->movesPlayed, 0);
}

TEST_F(AutoPlayerTest, TheStoredSwitchCountsForDevelopersOnly) {
    auto& game = Game::GlobalManager::Instance();
    game.playerData.enableMatch3AutoPlay.Set(1);
    Level level = Draw({"bgrygbry", "ygbrybgr", "bgrygbry", "rygbrygb", "gbrygbry", "bgrybgry"}, {}, true);
    level.limit = 3;
    for (const bool isDeveloperRun : {false, true}) {
        game.isDeveloperRun = isDeveloperRun;
        PlayLevel(level);
        runtime.RunFor(120);
        EXPECT_EQ(board->movesPlayed > 3, isDeveloperRun) << "with continues that nobody pays";
        EXPECT_EQ(board->movesPlayed > 0, isDeveloperRun);
    }
    board->autoPlayer.Stop();
    game.isDeveloperRun = false;
    game.playerData.enableMatch3AutoPlay.Set(0);
}

TEST_F(AutoPlayerTest, ALevelAgainstTheClockEndsWhenItsSecondsAreOver) {
    Level level = Draw({"bgrygbry", "ygbrybgr", "bgrygbry", "rygbrygb", "gbrygbry", "bgrybgry"}, {}, true);
    level.limitType = LimitType::Time;
    level.limit = 20;
    int timesOver = 0;
    scene->onOutOfMoves.Subscribe([&] { ++timesOver; });
    PlayLevel(level);
    board->autoPlayer.Start(Skill::Usual, 1);
    runtime.RunFor(18);
    EXPECT_EQ(scene->gameState, M3GameStates::Playing);
    // One continue is free, and the second end is final, however busy the board is when the clock stops.
    runtime.RunFor(12);
    EXPECT_EQ(timesOver, 0);
    EXPECT_GT(board->currentLimit, 0);
    runtime.RunFor(25);
    EXPECT_EQ(timesOver, 1);
    EXPECT_EQ(board->currentLimit, 0);
}

TEST_F(AutoPlayerTest, LevelsAgainstTheClockAreMeasuredInSeconds) {
    const auto goal = std::make_shared<CollectCandyGoal>();
    goal->candyType = CandyColor::Red;
    goal->amount = 30;
    Level level =
        Draw({"bgrygbry", "ygbrybgr", "bgrygbry", "rygbrygb", "gbrygbry", "bgrybgry"}, {goal}, true);
    level.limitType = LimitType::Time;
    level.limit = 60;
    folder.Write("Levels/test.json", LevelFile::Write(level));
    const Game::LevelMeasure::Try played = Game::LevelMeasure(runtime).Play("test", Skill::Usual, 1);
    EXPECT_TRUE(played.isWon);
    EXPECT_FALSE(played.isDeadEnd);
    // At least eight moves, each with its time to think.
    EXPECT_GT(played.limitNeeded, 24);
}

}  // namespace
}  // namespace Rivoze::Source::Match3
