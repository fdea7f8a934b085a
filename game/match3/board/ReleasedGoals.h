#pragma once

#include "engine/core/Math.h"
#include "game/match3/level/PieceKinds.h"

namespace Rivoze::Source::Match3 {

class Candy;
class FlyingObject;
class GameBoard;

// Moving goals that blocks let out: popcorn, teddy bears, hard candy. Each flies onto the board and takes the
// place of a candy.
class ReleasedGoals {
public:
    explicit ReleasedGoals(GameBoard& board) : board(board) {}

    void Release(MovingGoalType type, Engine::Vec3 from);

    // --- For those that look for a place

    // None while there is no candy to replace.
    Candy* FindPlace(MovingGoalType type) const;
    void ReplaceCandyWithMovingGoal(Candy& target, FlyingObject& flyer, MovingGoalType type);

private:
    // Bears want to come down all the way: they begin on top.
    Candy* GetCandyForTeddyBear() const;
    void TakePlace(Candy& candy, MovingGoalType type);

    GameBoard& board;
};

}  // namespace Rivoze::Source::Match3
