#pragma once

#include <optional>

#include "engine/core/Math.h"
#include "game/match3/level/Coord.h"

namespace Engine {
class Runtime;
}

namespace Rivoze::Source::Match3 {

class GameBoard;

// A finger that knows the board's cells, for whoever plays without one. It touches the screen where a
// player would, and runs the frames that this takes.
class BoardFinger {
public:
    BoardFinger(Engine::Runtime& game, GameBoard& board) : game(game), board(board) {}

    // Whether the swap holds; none when the board didn't take it.
    std::optional<bool> Swipe(Coord from, Coord to);
    // Whether the board took it.
    bool Tap(Coord cell);

private:
    void Touch(Coord cell);
    Engine::Vec2 OnScreen(Coord cell) const;

    Engine::Runtime& game;
    GameBoard& board;
};

}  // namespace Rivoze::Source::Match3
