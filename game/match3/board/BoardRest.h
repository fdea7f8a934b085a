#pragma once

#include <string>

#include "engine/async/Routine.h"

namespace Rivoze::Source::Match3 {

class GameBoard;

// Knows whether anything on the board still moves, and goes on with the level when nothing does: matches that
// the fall made, gifts, hints, and the question whether the level has ended.
class BoardRest {
public:
    explicit BoardRest(GameBoard& board) : board(board) {}

    // Anything that falls, flies, explodes or waits to.
    bool IsGameInMotion() const;
    // What moves, by name, for whoever waits in vain.
    std::string WhatMoves() const;
    // Whether the next touch begins a new move: nothing moves, and nothing waits to.
    bool IsPlayersTurn() const;
    // Whether new pieces would come in the way of something under way.
    bool IsBoardBusy() const;

    void EveryFrame();
    void Clear() { hasSettled = true; }

    // Lets every piece try to fall; true when one does.
    bool CheckForHoles();
    void WhenLastTileLanded();
    void OnBoardStoppedMoving();
    // Tells the scene to look whether the level has ended, once nothing moves.
    void AskForEnd();

private:
    bool IsAnythingMoving() const;
    Engine::Routine OnBoardStoppedMovingCoroutine();
    void ComeToRest();

    GameBoard& board;
    Engine::RoutineHandle onBoardStoppedMoving;
    // Whether the end of the last motion was followed up.
    bool hasSettled = true;
};

}  // namespace Rivoze::Source::Match3
