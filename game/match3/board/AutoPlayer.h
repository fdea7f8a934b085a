#pragma once

#include "engine/async/Routine.h"

namespace Rivoze::Source::Match3 {

class GameBoard;

// Plays the level like a player who always sees the best swap.
class AutoPlayer {
public:
    explicit AutoPlayer(GameBoard& board) : board(board) {}

    void Start();
    void Stop() { autoPlayerCoroutine.Stop(); }

private:
    Engine::Routine AutoPlayerCoroutine();
    bool IsReady() const;
    bool CombinePowerups();
    void PlayBestSwap();

    GameBoard& board;
    Engine::RoutineHandle autoPlayerCoroutine;
};

}  // namespace Rivoze::Source::Match3
