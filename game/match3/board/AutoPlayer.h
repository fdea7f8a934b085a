#pragma once

#include <vector>

#include "engine/async/Routine.h"

namespace Rivoze::Source::Match3 {

class GameBoard;
struct PossibleSwap;

// Plays the level by itself.
class AutoPlayer {
public:
    explicit AutoPlayer(GameBoard& board) : board(board) {}

    enum class Skill {
        Weak,   // makes any move that it finds
        Usual,  // likes special pieces, and sets them off together
        Good,   // goes for what the level asks for
    };
    // Takes that many continues when it runs out of moves.
    void Start(Skill skill = Skill::Usual, int freeContinues = 0);
    // For developers, whose switch lets every level play itself.
    void CheckEnableAutoPlay();
    void Stop() { autoPlayerCoroutine.Stop(); }
    // Whether it goes on with more moves instead of giving up.
    bool TakesContinue();

private:
    Engine::Routine AutoPlayerCoroutine(Skill skill);
    bool IsReady() const;

    void MakeAnyMove();
    void MakeUsualMove();
    void MakeBestMove();
    bool CombinePowerups();
    bool PlayFirstOf(const std::vector<PossibleSwap>& swaps);

    GameBoard& board;
    Engine::RoutineHandle autoPlayerCoroutine;
    int continuesLeft = 0;
};

}  // namespace Rivoze::Source::Match3
