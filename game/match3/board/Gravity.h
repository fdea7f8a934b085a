#pragma once

#include <optional>
#include <vector>

#include "game/match3/board/BoardLock.h"
#include "game/match3/level/Coord.h"

namespace Rivoze::Source::Match3 {

class GameBoard;
class Tile;

// Lets pieces fall. A fall begins when a cell is emptied, and is a chain of steps of one cell; a moment after
// a step began, the piece above follows. So a column comes down like beads on a string.
//
// A piece slides sideways only where its neighbours' column can't be refilled from above.
class Gravity {
public:
    explicit Gravity(GameBoard& board) : board(board) {}

    // Starts a fall if the piece can move; true when it does. The count of steps before sets its speed.
    bool CheckToFall(Tile* tile, int recursionCount = 0);
    // The same for what stands in a cell.
    bool CheckShouldFall(int x, int y, int recursionCount = 0);
    // The cell has been emptied: a spawner refills it, or the piece above comes down.
    void OnTileExit(int x, int y, int recursionCount);
    void OnTilesExit(const std::vector<Coord>& cells);

    struct Step {
        Coord to;
        int recursionCount = 0;
        // Whether the cell that it leaves calls the next piece.
        bool onTileExit = true;
        // The cell after that, whatever lies below.
        std::optional<Coord> next;
    };
    void TriggerTileFall(Tile& tile, const Step& step) { Fall(tile, step, false); }

    void FlagTileFalling(Tile& tile, bool setFalling);
    bool IsAnyTileFalling() const;
    // In this column, over this row. Promised to other programs.
    bool IsAnyTileAboveFalling(int x, int y) const;

    // How long steps and the pauses between them last, as a share of the usual.
    float fallSpeedModifier = 1;

    // While anybody holds such a lock no step begins.
    [[nodiscard]] Engine::Token LockGravity(const std::string& by) const { return lock.Take(by); }
    bool IsLocked() const { return lock.IsOn(); }
    // What hung in the air meanwhile comes down.
    void LetAllFall();

    void Clear() { lock.Clear(); }

private:
    // Where a step would lead, or none.
    std::optional<Coord> Target(const Tile& tile) const;
    std::optional<Coord> StraightDown(int x, int y) const;
    std::optional<Coord> Sideways(int x, int y) const;
    // Whether what lies below a hole has room for another piece.
    bool HasRoomBelowHole(int x, int y) const;
    bool IsBlockerAbove(int x, int y) const;
    Tile* GetNextTileAbove(int x, int y) const;

    void Fall(Tile& tile, const Step& step, bool goesOn);
    void Land(Tile& tile, const Step& step);
    void EndFall(Tile& tile, int recursionCount);

    GameBoard& board;
    BoardLock lock{"Gravity"};
};

}  // namespace Rivoze::Source::Match3
