#include <cstdlib>

#include "game/match3/board/AutoPlayer.h"
#include "tests/game/BoardTest.h"

namespace Rivoze::Source::Match3 {
namespace {

// How often each level is played. For a closer look: LOOPRIDE_SEEDS=100.
int NumSeeds() {
    const char* wanted = std::getenv("LOOPRIDE_SEEDS");
    return wanted ? std::atoi(wanted) : 2;
}

// The levels that show one obstacle each.
class SampleLevelTest : public BoardTest {
protected:
    // Plays with as many moves as it takes, and answers how many these were.
    int AutoPlay(const std::string& level, int seed) {
        constexpr int mostMoves = 150;
        EnterScene();
        Engine::Randoms::Current().Seed(seed);
        if (!scene->RestartGame(level, false)) return mostMoves;
        board->autoPlayer.Start();
        while (!scene->IsGameFinished() && board->movesPlayed < mostMoves) {
            const int movesBefore = board->movesPlayed;
            for (int second = 0; second < 60 && !scene->IsGameFinished(); ++second) {
                runtime.RunFor(1);
                if (scene->gameState == M3GameStates::OutOfMoves) scene->Continue();
            }
            if (movesBefore == board->movesPlayed) break;
        }
        board->autoPlayer.Stop();
        return board->movesPlayed;
    }
};

TEST_F(SampleLevelTest, EachIsWonAndCountsWhatItAsksForOnce) {
    for (const std::string& level : runtime.content.List("Levels/samples")) {
        int moves = 0;
        for (int seed = 0; seed < NumSeeds(); ++seed) {
            SCOPED_TRACE(level + ", seed " + std::to_string(seed));
            moves += AutoPlay(level.substr(std::string("Levels/").size()), seed);
            EXPECT_TRUE(scene->IsGameFinished()) << "stuck after " << board->movesPlayed << " moves";
            for (const auto& goal : board->level->goals) {
                // The board holds no more of them than it asks for.
                const auto* wanted = dynamic_cast<const AmountGoal*>(goal.get());
                if (!wanted || dynamic_cast<const CollectCandyGoal*>(wanted)) continue;
                EXPECT_EQ(wanted->Collected(board->gameState), wanted->amount) << wanted->ToString();
            }
            EXPECT_EQ(Faults(), "");
        }
        std::cout << level << ": won in " << moves / NumSeeds() << " moves, " << board->level->limit
                  << " given\n";
    }
}

}  // namespace
}  // namespace Rivoze::Source::Match3
