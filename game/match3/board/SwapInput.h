#pragma once

#include <functional>
#include <optional>

#include "engine/core/Event.h"
#include "engine/core/Handle.h"
#include "engine/core/Math.h"
#include "game/match3/board/BoardLock.h"
#include "game/match3/board/PieceSwaps.h"
#include "game/match3/level/Coord.h"

namespace Engine {
struct Pointer;
}

namespace Rivoze::Source::Match3 {

class GameBoard;
class Tile;
struct RecordedSwap;

// The player's finger on the board. A swipe swaps two pieces, a tap sets off a special one.
class SwapInput {
public:
    explicit SwapInput(GameBoard& board) : board(board), swaps(board) {}

    // Looks at the finger; the scene calls it in every frame in which the player may play.
    void HandleInput();

    // What a finger can do, for whoever plays without one. False when the board refuses it.
    bool Swap(Coord from, Coord to);
    bool Tap(Coord cell);

    // Nobody may touch the board while anybody holds such a lock.
    [[nodiscard]] Engine::Token LockInput(const std::string& by) const { return lock.Take(by); }
    bool IsLocked() const { return lock.IsOn(); }
    bool IsReady() const;
    // The last one: the level is won.
    void OnGameWon() { gameWon = LockInput("the level is won"); }

    // A swap, a tap or a booster was taken; without effect a swap goes back. A tap has no second cell.
    Engine::Event<const RecordedSwap&, bool> onMoveTaken;

    // Which cells a lesson lets the player touch; two for a swap, one for a tap.
    std::function<bool(Coord from, Coord to)> isAllowed;

    // Lets go of a piece if the finger holds it.
    void ForgetTile(const Tile& tile);
    void ClearTileInputs();
    void Clear();

private:
    std::optional<Coord> CellAt(Engine::Vec2 screen) const;
    void PressAt(Coord cell);
    void Drag(const Engine::Pointer& finger);
    bool TrySwap(Tile& piece, Coord to);

    GameBoard& board;
    PieceSwaps swaps;
    Engine::Handle<Tile> selected;
    // The finger that was put down last. Others may rest on the screen.
    int playing = 0;
    Engine::Vec2 pressedAt;
    BoardLock lock{"LockInput"};
    Engine::Token gameWon;
};

}  // namespace Rivoze::Source::Match3
