#pragma once

#include "engine/core/Math.h"
#include "engine/core/Name.h"

namespace Rivoze::Source::Match3 {

class GameBoard;

// The frame around the cells that are played on. Each of a cell's corners carries its part of it: a rounded
// corner, half a side, or the inside of a corner where only the cell across is missing.
class BoardBorder {
public:
    explicit BoardBorder(GameBoard& board) : board(board) {}

    void Draw();

private:
    void DrawCorner(int x, int y, int quarterTurn);
    void Place(Engine::Name part, Engine::Vec3 corner, Engine::Vec2 offset, int quarterTurn, int pictureTurn);

    GameBoard& board;
};

}  // namespace Rivoze::Source::Match3
