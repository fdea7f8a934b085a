#pragma once

#include <optional>

#include "engine/async/Task.h"
#include "engine/core/Math.h"
#include "game/match3/level/Coord.h"

namespace Rivoze::Source::Match3 {

class GameBoard;

// A finger that knows the board's cells, for whoever plays without one. It touches the screen where a
// player would, for as many frames as that takes.
class BoardFinger {
public:
    explicit BoardFinger(GameBoard& board) : board(board) {}

    // Whether the swap holds; none when the board didn't take it.
    Engine::Task<std::optional<bool>> Swipe(Coord from, Coord to);
    // Whether the board took it.
    Engine::Task<bool> Tap(Coord cell);

private:
    Engine::Vec2 OnScreen(Coord cell) const;

    GameBoard& board;
};

}  // namespace Rivoze::Source::Match3
