#pragma once

#include "engine/async/Routine.h"

namespace Rivoze::Source::Match3 {

class GameBoard;

// Plays the level like a player who always sees the best swap.
class AutoPlayer {
public:
    explicit AutoPlayer(GameBoard& board) : board(board) {}

    // Takes that many continues when it runs out of moves.
    void Start(int freeContinues = 0);
    void Stop() { autoPlayerCoroutine.Stop(); }
    // Whether it goes on with more moves instead of giving up.
    bool TakesContinue();

private:
    Engine::Routine AutoPlayerCoroutine();
    bool IsReady() const;
    bool CombinePowerups();
    void PlayBestSwap();

    GameBoard& board;
    Engine::RoutineHandle autoPlayerCoroutine;
    int continuesLeft = 0;
};

}  // namespace Rivoze::Source::Match3
