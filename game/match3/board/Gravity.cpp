/*
 * Lets pieces fall step by step, each step calling the next. An emptied cell comes in through
 * OnTileExit, which asks a spawner for a piece or looks for one above that can move in. Fall gives
 * the piece its new cell at once, moves the picture, and calls OnTileExit for the cell it left, so
 * the column follows. Land then goes on to the next cell or ends the fall. The recursionCount
 * handed along makes later steps faster.
 */
#include "game/match3/board/Gravity.h"

#include "engine/animation/Tweens.h"
#include "engine/core/Clock.h"
#include "engine/core/Journal.h"
#include "game/match3/board/BoardGrid.h"
#include "game/match3/board/BoardRest.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/Spawners.h"
#include "game/match3/board/SwapInput.h"
#include "game/match3/pieces/LayerConstants.h"
#include "game/match3/pieces/MatchMotionSettings.h"
#include "game/match3/pieces/Tile.h"

namespace Rivoze::Source::Match3 {

using namespace MatchMotionSettings;

// --- Who falls, and where to

bool Gravity::CheckToFall(Tile* tile, int recursionCount) {
    // A piece that already falls is left alone, because Land finds its next cell.
    if (!tile || tile->isCreatingPowerup || tile->IsFalling() || !tile->CanFall()) return false;
    if (board.grid.IsFloorTile(tile->x, tile->y)) return false;
    const auto target = Target(*tile);
    if (!target) return false;
    // It slips out of the player's fingers.
    board.input.ForgetTile(*tile);
    TriggerTileFall(*tile, {*target, recursionCount});
    return true;
}

bool Gravity::CheckShouldFall(int x, int y, int recursionCount) {
    return CheckToFall(board.grid.GetTile(x, y), recursionCount);
}

std::optional<Coord> Gravity::Target(const Tile& tile) const {
    if (tile.y == 0 || !tile.Object().IsActive() || !tile.CanFall()) return {};
    // Sideways is tried only when the straight way gives nothing.
    const auto below = StraightDown(tile.x, tile.y);
    return below ? below : Sideways(tile.x, tile.y);
}

std::optional<Coord> Gravity::StraightDown(int x, int y) const {
    for (int below = y - 1; below >= 0; --below) {
        const GridSpace* cell = board.grid.GetGridSpace(x, below);
        if (cell->isFloor || cell->tile) return {};
        // A hole is a stop only if the piece can leave it again; otherwise the search goes on
        // below. From y = 5, with an empty hole at 4 and a free cell at 3, a piece goes to 4 first
        // and then to 3.
        if (!cell->isHole || HasRoomBelowHole(x, below)) return Coord{x, below};
    }
    return {};
}

// Counts the free cells below the hole, down to the first piece that cannot move, and takes off
// one for each piece in a hole on the way, which will need a cell itself. Two free cells and one
// such piece leave room for one; one and one leave none, and a piece let in would be stuck.
bool Gravity::HasRoomBelowHole(int x, int y) const {
    int room = 0;
    for (int below = y - 1; below >= 0; --below) {
        const GridSpace* cell = board.grid.GetGridSpace(x, below);
        if (cell->tile && !cell->tile->moveable) break;
        if (cell->isHole && cell->tile) --room;
        if (!cell->isHole && !cell->isFloor && !cell->tile) ++room;
    }
    return room > 0;
}

std::optional<Coord> Gravity::Sideways(int x, int y) const {
    // Nothing below: the straight way will open.
    if (!board.grid.GetTile(x, y - 1)) return {};
    for (const int side : {x - 1, x + 1}) {
        const GridSpace* cell = board.grid.GetGridSpace(side, y - 1);
        if (!cell || cell->tile || cell->isHole || cell->isFloor) continue;
        // Only a cell that its own column cannot fill is taken from the side; otherwise two pieces
        // would compete for it.
        if (!board.spawners.IsSpawner(side, y - 1) && IsBlockerAbove(side, y - 1)) return Coord{side, y - 1};
    }
    return {};
}

// The nearest piece above decides. A spawner met before any piece means that the cell will be
// refilled, and a column empty up to the top blocks nothing.
bool Gravity::IsBlockerAbove(int x, int y) const {
    if (!board.grid.Contains(x, y)) return false;
    for (int above = y + 1; above < board.Height(); ++above) {
        if (const Tile* tile = board.grid.GetTile(x, above)) return !tile->Moveable();
        if (board.spawners.IsSpawner(x, above)) return false;
    }
    return false;
}

Tile* Gravity::GetNextTileAbove(int x, int y) const {
    // A direct neighbour is returned even if it cannot move, as CheckToFall sorts that out.
    // Further up, pieces in holes are passed over and a floor ends the search.
    if (Tile* next = board.grid.GetTile(x, y + 1)) return next;
    for (int above = y + 2; above < board.Height(); ++above) {
        const GridSpace* cell = board.grid.GetGridSpace(x, above);
        if (cell->isFloor) return nullptr;
        if (!cell->isHole && cell->tile) return cell->tile->moveable ? cell->tile : nullptr;
    }
    return nullptr;
}

void Gravity::OnTileExit(int x, int y, int recursionCount) {
    // The call may come late, when another piece has already taken the cell.
    if (!board.grid.Contains(x, y) || board.grid.GetTile(x, y)) return;
    if (LevelSpawner* spawner = board.spawners.GetSpawner(x, y)) {
        board.spawners.SpawnNewTile(*spawner, recursionCount);
        return;
    }
    if (CheckToFall(GetNextTileAbove(x, y), recursionCount) || !IsBlockerAbove(x, y)) return;
    // The right neighbour is asked only if the left one did not fall, since there is one cell to
    // fill.
    CheckShouldFall(x - 1, y + 1, recursionCount) || CheckShouldFall(x + 1, y + 1, recursionCount);
}

void Gravity::OnTilesExit(const std::vector<Coord>& cells) {
    for (const auto [x, y] : cells) OnTileExit(x, y, 0);
}

// --- One step

void Gravity::Fall(Tile& tile, const Step& step, bool goesOn) {
    const Coord to = step.to;
    const int recursionCount = step.recursionCount;
    // A piece in the middle of its fall has to be ended properly, or it would stay flagged as
    // falling. One that has not started simply stays where it is.
    if (!board.grid.Contains(to.x, to.y) || IsLocked()) {
        if (goesOn) EndFall(tile, recursionCount);
        return;
    }
    if (!goesOn && (tile.IsFalling() || !tile.CanFall())) return;

    // Kept before the cells change, since the delayed OnTileExit needs the cell that was left.
    const Coord from = tile.GetCoord();
    const bool isStraight = from.x == to.x;
    const auto steps = static_cast<float>(recursionCount);
    // Each step is shorter than the one before until MinFallDuration is reached. A diagonal takes
    // 1.41 times as long, about the square root of two, to keep the same speed.
    const float duration =
        std::clamp(MaxFallDuration - FallAccelerationCoefficient * steps, MinFallDuration, MaxFallDuration) *
        (isStraight ? 1 : 1.41f) * fallSpeedModifier;

    // The cells change hands at once; only the picture is still on its way.
    if (from != to) {
        board.grid.SetTile(nullptr, from.x, from.y);
        board.grid.SetTile(&tile, to.x, to.y);
    }
    if (!isStraight) tile.SetSortingOrder(LayerConstants::GamePieceMovingDiag);
    FlagTileFalling(tile, true);
    tile.lastFallTime = static_cast<float>(Engine::Clock::Current().ScaledSeconds());
    tile.PlayFallingAnim();

    Engine::Handle<Tile> piece = tile;
    Engine::Tweens::Current()
        .Move(tile.Object(), board.grid.GetTilePosition(to.x, to.y), duration)
        .Ease(recursionCount == 0 ? FirstFallEasing : ConsecutiveFallEasing)
        .Then([this, piece, step] {
            if (piece) Land(*piece, step);
        });

    if (!step.onTileExit) return;
    // Never longer than the step itself. Whoever shortens the falls must keep longest at or above
    // ExitTriggerMinDelay, because std::clamp needs its bounds in order.
    const float longest = std::min(ExitTriggerMaxDelay, duration - 0.0025f);
    const float exitDelay =
        std::clamp(longest - ExitTriggerDelayCoefficient * steps, ExitTriggerMinDelay, longest) *
        fallSpeedModifier;
    // Before the step ends, so that the next piece goes on at the speed of this one.
    board.After(std::clamp(exitDelay, 0.0f, duration - 0.017f),
                [this, from, recursionCount] { OnTileExit(from.x, from.y, recursionCount); });
}

void Gravity::Land(Tile& tile, const Step& step) {
    const int recursionCount = step.recursionCount + 1;
    tile.HasComeIn();
    // Undoes the order that a diagonal step may have set.
    tile.SetSortingOrder(LayerConstants::GamePieces);
    // On its way it may have been locked.
    const auto next = step.next && tile.CanFall() ? step.next : Target(tile);
    if (next) {
        Fall(tile, {*next, recursionCount}, true);
    } else {
        EndFall(tile, recursionCount);
    }
}

void Gravity::EndFall(Tile& tile, int recursionCount) {
    FlagTileFalling(tile, false);
    Engine::Handle<Tile> piece = tile;
    // This runs after the flag is off, so the last piece no longer counts itself. What follows may
    // remove the piece, hence the handle and the test before OnLanded.
    if (!IsAnyTileFalling()) board.rest.WhenLastTileLanded();
    if (piece && tile.Object().IsActive()) tile.OnLanded(recursionCount);
}

void Gravity::FlagTileFalling(Tile& tile, bool setFalling) {
    // Acts only on a change, so a piece holds one token through all steps of a fall.
    // IsAnyTileFalling looks at these tokens and not at the board.
    if (setFalling != tile.IsFalling())
        tile.falling = setFalling ? board.motions.Begin(Motion::PieceFalls) : nullptr;
}

bool Gravity::IsAnyTileFalling() const { return board.motions.Has(Motion::PieceFalls); }

bool Gravity::IsAnyTileAboveFalling(int x, int y) const {
    for (int above = y + 1; above < board.Height(); ++above) {
        // Cells change hands as a step begins, so a falling piece is found where it is heading,
        // not where its picture is.
        if (const Tile* tile = board.grid.GetTile(x, above); tile && tile->IsFalling()) return true;
    }
    return false;
}

void Gravity::LetAllFall() {
    for (int x = 0; x < board.Width(); ++x) {
        // From the bottom up: a piece that moves down empties its cell at once, and the next y
        // finds that cell free and fills it in turn.
        for (int y = 0; y < board.Height(); ++y) OnTileExit(x, y, 0);
    }
}

}  // namespace Rivoze::Source::Match3
