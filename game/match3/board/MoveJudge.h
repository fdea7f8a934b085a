#pragma once

#include <vector>

#include "game/match3/board/SwapSearch.h"
#include "game/match3/level/Coord.h"

namespace Rivoze::Source::Match3 {

class GameBoard;
class Powerup;

// A swap, or a tap where both cells are the same.
struct JudgedMove {
    Coord from, to;
    float worth = 0;
};

// Knows what a good player sees: how much each move does for the level's goals, and what it leaves for later.
class MoveJudge {
public:
    explicit MoveJudge(GameBoard& board) : board(board) {}

    // All that the board offers.
    std::vector<JudgedMove> Moves() const;

private:
    // Teddy bears want to get to the ground, and what leaves the cell lets those above it down.
    float WorthOfRoom(Coord cell) const;
    // What a bear gains that is swapped past something that nobody can break.
    float WorthOfWay(Tile* tile, Tile* other) const;
    // What one hit on a cell brings.
    float WorthOfHit(Coord cell) const;
    float WorthOfSwap(const PossibleSwap& swap) const;
    float WorthOfFiring(const Powerup& powerup) const;
    float WorthOfColor(CandyColor color) const;
    void AddPowerupMoves(Powerup& powerup, std::vector<JudgedMove>& moves) const;

    GameBoard& board;
};

}  // namespace Rivoze::Source::Match3
