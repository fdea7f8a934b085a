/*
 * Turns the finger's state in each frame into a swap or a tap. A press on a piece that can be
 * swapped keeps it in `selected`; the following frames measure the finger's way from `pressedAt`,
 * swap once it is long enough, and tap the cell if the finger lifts before that. Swap and Tap take
 * cells instead of a finger and ask IsReady themselves. Both ways of swapping meet in TrySwap,
 * which asks the lesson's filter and hands over to PieceSwaps.
 */
#include "game/match3/board/SwapInput.h"

#include <cmath>

#include "engine/audio/Haptics.h"
#include "engine/draw/Stage.h"
#include "engine/ui/Input.h"
#include "game/match3/board/BoardDamage.h"
#include "game/match3/board/BoardGrid.h"
#include "game/match3/board/BoardPieces.h"
#include "game/match3/board/BoardScene.h"
#include "game/match3/board/BoosterEffects.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/Hints.h"
#include "game/match3/board/LevelGoals.h"
#include "game/match3/board/LevelMoves.h"
#include "game/match3/pieces/DamageOrigin.h"
#include "game/match3/pieces/Element.h"
#include "game/match3/pieces/MatchMotionSettings.h"
#include "game/match3/pieces/Powerup.h"

namespace Rivoze::Source::Match3 {

// Unlike ClearTileInputs this neither lays the piece back nor plays its idle animation. The token
// of a won level goes too, or it would keep the next level locked.
void SwapInput::Clear() {
    selected = nullptr;
    gameWon = nullptr;
    lock.Clear();
}

bool SwapInput::IsReady() const {
    return !IsLocked() && board.currentLimit > 0 && !board.goals.IsChangePending() &&
           !board.motions.Has(Motion::ColorOrbWorks);
}

// --- The finger

std::optional<Coord> SwapInput::CellAt(Engine::Vec2 screen) const {
    const Engine::Camera* camera = Engine::Camera::Main();
    if (!camera) return {};
    const Engine::Vec2 place = camera->ScreenToWorld(screen);
    // The position of a tile is the middle of its cell, so rounding finds the nearest: 1.4 widths
    // to the right of the first tile is column 1, 1.6 is column 2, and 0.6 to the left is column
    // -1, off the board.
    const Engine::Vec3 first = board.grid.GetTilePosition(0, 0);
    const Coord cell{static_cast<int>(std::lround((place.x - first.x) / BoardGrid::tileW)),
                     static_cast<int>(std::lround((place.y - first.y) / BoardGrid::tileH))};
    return board.grid.Contains(cell.x, cell.y) ? std::optional(cell) : std::nullopt;
}

void SwapInput::HandleInput() {
    const Engine::Pointer* next = nullptr;
    Engine::Pointer finger;
    // Of several fingers put down in one frame the last in the list wins.
    for (const Engine::Pointer& one : Engine::Input::Current().Pointers()) {
        if (one.id == playing) finger = one;
        if (one.phase == Engine::Pointer::Phase::Began && !one.onInterface) next = &one;
    }
    // While the board isn't ready, a finger that stays down keeps its piece and may go on dragging
    // later. A press that begins in this time is dropped.
    if (!IsReady()) {
        if (!finger.IsDown()) ClearTileInputs();
        return;
    }
    if (next) {
        // The piece of the finger before is laid back first, since PressAt may select nothing.
        ClearTileInputs();
        finger = *next, playing = finger.id, pressedAt = finger.position;
        const auto cell = CellAt(pressedAt);
        // With a booster in hand the press only aims, even beside the board, and selects no piece
        // that could be swapped afterwards.
        if (board.gameScene->gameState == M3GameStates::BoosterClicked) return board.boosters.AimAt(cell);
        if (cell) PressAt(*cell);
    }
    const bool isLifted = finger.phase == Engine::Pointer::Phase::Ended;
    // Between two frames a quick finger may have gone all its way and left.
    if (selected && (finger.IsDown() || isLifted)) Drag(finger);
    // Drag empties `selected` when it swaps, so no tap follows a swipe. A finger that is gone
    // without having ended lays its piece back and taps nothing.
    if (!selected || finger.IsDown()) return;
    const Coord cell = selected->GetCoord();
    ClearTileInputs();
    if (isLifted) Tap(cell);
}

void SwapInput::PressAt(Coord cell) {
    Tile* tile = board.boosters.PieceInReach(cell);
    if (!tile || tile->IsFalling()) return;
    tile->PlayPressedAnim();
    // A covered or locked piece still answers the touch with its animation, but isn't selected, so
    // neither swipe nor tap comes of it.
    const bool isCovered = board.grid.GetElementOnTop(cell.x, cell.y);
    if (Is<Swappable>(tile) && !isCovered && !tile->PositionLocked() && tile->Moveable()) selected = tile;
}

void SwapInput::Drag(const Engine::Pointer& finger) {
    const Engine::Camera* camera = Engine::Camera::Main();
    const Engine::Vec2 way = camera->ScreenToWorld(finger.position) - camera->ScreenToWorld(pressedAt);
    // One threshold, taken from the width, serves both directions. With a way of 1.2 thresholds
    // right and 1.5 up, a finger still down swaps to the right, a lifted one upwards.
    constexpr float threshold = BoardGrid::tileW * MatchMotionSettings::TileDistanceToTriggerSwap;
    // Sideways wins as soon as that is far enough; of a finger that has left, the longer way counts.
    const bool isUpright = !finger.IsDown() && std::abs(way.y) > std::abs(way.x);
    Coord step;
    if (std::abs(way.x) >= threshold && !isUpright) {
        step.x = way.x > 0 ? 1 : -1;
    } else if (std::abs(way.y) >= threshold) {
        step.y = way.y > 0 ? 1 : -1;
    } else {
        return;
    }
    Tile& piece = *selected;
    const Coord to = piece.GetCoord() + step;
    const Tile* other = board.grid.GetTile(to.x, to.y);
    // Beyond the board, or onto what still falls: the finger may go on.
    if (board.grid.IsOpen(to.x, to.y) || (other && other->IsFalling())) return;
    // Letting go before the swap means that one press makes one swap at most.
    ClearTileInputs();
    TrySwap(piece, to);
}

void SwapInput::ForgetTile(const Tile& tile) {
    if (selected == &tile) ClearTileInputs();
}

void SwapInput::ClearTileInputs() {
    if (!selected) return;
    Tile& piece = *selected;
    selected = nullptr;
    if (!piece.Object().IsActive()) return;
    if (piece.IsPlayingPressedAnimation()) piece.PlayIdleAnim();
    PieceSwaps::LayBack(piece);
    // Who has taken up a hint needs no other before the next move.
    if (board.hints.IsShowing(piece)) board.hints.StopSuggestedMatch();
}

// --- What it does

bool SwapInput::Tap(Coord cell) {
    // The lesson's filter sees a tap as a swap of a cell with itself.
    if (!IsReady() || (isAllowed && !isAllowed(cell, cell))) return false;
    Powerup* powerup = board.grid.GetPowerup(cell.x, cell.y);
    if (!powerup || board.grid.GetElementOnTop(cell.x, cell.y) || powerup->PositionLocked()) return false;
    // Without candies an orb has nothing to do.
    if (powerup->type == PowerupType::ColorOrb && board.pieces.GetCandies().empty()) return false;
    // The damage comes before PerformMove and so carries the number of the move being made: 5 when
    // 4 have been played.
    board.damage.Damage(powerup, {.moveNumber = board.movesPlayed + 1, .origin = DamageOrigin::powerup});
    Engine::Haptics::Current().Play(Engine::Haptic::MediumImpact);
    board.moves.PerformMove(true);
    onMoveTaken({cell, CoordHelper::negative}, true);
    return true;
}

bool SwapInput::Swap(Coord from, Coord to) {
    Tile* tile = board.grid.GetTile(from.x, from.y);
    // The distances add up to 1 for neighbours, to 2 for a diagonal and to 0 for the same cell.
    const bool areNeighbors = std::abs(from.x - to.x) + std::abs(from.y - to.y) == 1;
    if (!IsReady() || !tile || !areNeighbors || tile->IsFalling() || !tile->Moveable()) return false;
    if (board.grid.IsOpen(to.x, to.y) || board.grid.GetElementOnTop(from.x, from.y)) return false;
    return TrySwap(*tile, to);
}

bool SwapInput::TrySwap(Tile& piece, Coord to) {
    // Since it was touched, a match may have taken it.
    if (piece.PositionLocked() || (isAllowed && !isAllowed(piece.GetCoord(), to))) return false;
    return swaps.Try(piece, to);
}

}  // namespace Rivoze::Source::Match3
