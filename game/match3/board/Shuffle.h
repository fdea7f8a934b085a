#pragma once

#include "engine/async/Routine.h"

namespace Rivoze::Source::Match3 {

class GameBoard;

// Lets the candies change places when no swap would make a match.
class Shuffle {
public:
    explicit Shuffle(GameBoard& board) : board(board) {}

    // Begins if it has to and can; true when it does. Never before the first move.
    bool CheckShuffleLevel();
    int ShuffleCounter() const { return shuffleCounter; }
    bool IsThereEnoughTilesToSwap() const;

private:
    Engine::Routine ShuffleLevelRoutine();
    // Changes places until a swap is possible, or nobody can hope for it any more.
    void Rearrange();
    // Says why the sweets change places by themselves.
    void Announce();
    bool IsThereEnoughSpacesToShuffle() const;

    GameBoard& board;
    Engine::RoutineHandle shuffleLevelCoroutine;
    int shuffleCounter = 0;
};

}  // namespace Rivoze::Source::Match3
