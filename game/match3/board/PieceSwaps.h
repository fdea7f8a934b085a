#pragma once

#include <memory>

#include "game/match3/level/Coord.h"

namespace Rivoze::Source::Match3 {

class GameBoard;
class Tile;

// Two pieces change places, and what comes of it: a match, a special piece that goes off, or the way back.
class PieceSwaps {
public:
    explicit PieceSwaps(GameBoard& board) : board(board) {}

    // The first is the one that was dragged. False when nothing comes of it: both return, or it only trembles
    // before what never moves.
    bool Try(Tile& a, Coord to);

    // Among the others, and not before them any more.
    static void LayBack(Tile& tile);

private:
    struct Plan;

    bool LacksCandies(const Plan& plan) const;
    void Tremble(Tile& piece, Coord towards);
    void Start(std::shared_ptr<Plan> plan);
    void Carry(Plan& plan);
    void CarryBack(std::shared_ptr<Plan> plan);
    void End(Plan& plan);
    void LetFall(const Plan& plan);

    GameBoard& board;
};

}  // namespace Rivoze::Source::Match3
