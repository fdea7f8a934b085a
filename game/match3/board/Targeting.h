#pragma once

#include <vector>

#include "game/match3/level/PieceKinds.h"

namespace Rivoze::Source::Match3 {

class Element;
class GameBoard;
class Goal;
class Tile;

// Chooses where winged bombs and targeted fireworks fly: to what the level's goals ask for, the most urgent
// first, and never more of them to a piece than it takes to destroy it.
class Targeting {
public:
    explicit Targeting(GameBoard& board) : board(board) {}

    // None when there is nothing left to hit.
    Tile* GetWingedBombTarget(const std::vector<SpecialBlockType>& disallowed = {});
    // For one that carries a TNT: where the blast hits most.
    Tile* GetWbTntTarget();
    // For one that carries a rocket: on the line that holds most goals.
    Tile* GetWbFireworkTarget(FireworkDirection direction);

private:
    Tile* TargetForGoal(const Goal& goal, const std::vector<SpecialBlockType>& disallowed);
    Tile* TargetForMovingGoal(MovingGoalType type);
    Tile* GetRandomSpecialBlock(SpecialBlockType type);
    Element* GetRandomElement(ElementType type);
    // A goal that has to reach the ground is helped from below.
    Tile* BelowTeddyBear(const Tile& bear) const;
    bool IsShielded(const Element& element) const;
    int ScoreOfBlast(const Tile& center) const;
    std::vector<Tile*> GoalsInLine(int line, bool isRow) const;

    GameBoard& board;
};

}  // namespace Rivoze::Source::Match3
