/*
 * Moves a rocket across the board as a chain of one-cell tweens and damages what lies in each cell
 * it enters. Trigger sets the state and starts Step; the tween's end calls WhenStepDone, which
 * damages, checks gravity and either steps again or finishes. EveryFrame checks gravity between
 * steps as well. The rockets of a firing share one RocketData, so a hit or a refill by one is
 * known to the others. At the end onComplete runs, then the object goes back to its pool half a
 * second later.
 */
#include "game/match3/flights/FlyingFirework.h"

#include "engine/animation/Tweens.h"
#include "engine/core/EnumNames.h"
#include "engine/core/Format.h"
#include "game/match3/board/BoardDamage.h"
#include "game/match3/board/BoardGrid.h"
#include "game/match3/board/CollectionFlights.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/Rockets.h"
#include "game/match3/board/WingedBombs.h"
#include "game/match3/pieces/DamageOrigin.h"
#include "game/match3/pieces/Element.h"
#include "game/match3/pieces/Firework.h"

namespace Rivoze::Source::Match3 {

using enum CardinalDirection;

namespace {

constexpr float cellSize = BoardGrid::tileW;
// From the middle of the world to the edges of the narrowest screen, whatever the game runs on.
constexpr float edgeX = 5.4f, edgeY = 9.6f;

Coord StepOf(CardinalDirection direction) {
    switch (direction) {
        case Left: return {-1, 0};
        case Right: return {1, 0};
        case Up: return {0, 1};
        case Down: return {0, -1};
        default: return {};
    }
}

// Zero is a picture that points up, and positive angles turn it to the left, so Left is 90 and
// Right is -90.
float AngleOf(CardinalDirection direction) {
    switch (direction) {
        case Left: return 90;
        case Right: return -90;
        case Down: return 180;
        default: return 0;
    }
}

}  // namespace

// --- What a firing shares

void RocketData::AddTileHit(const Tile& tile) {
    if (!HasHit(tile)) tileIDsHit.push_back(tile.tileID);
}

bool RocketData::HasHit(const Tile& tile) const {
    return std::ranges::find(tileIDsHit, tile.tileID) != tileIDsHit.end();
}

// The middle of the world counts for one way of each opposite pair: from y = 0 the rocket going Up
// answers true and the one going Down false, so exactly one of the two lets pieces fall.
bool RocketData::ShouldTriggerGravity(const GameBoard& board, CardinalDirection way) const {
    const Engine::Vec3 place = board.grid.GetTilePosition(origin.x, origin.y);
    switch (way) {
        case Up: return place.y <= 0;
        case Right: return place.x < 0;
        case Down: return place.y > 0;
        case Left: return place.x >= 0;
        default: return false;
    }
}

// --- A flight

void FlyingFirework::Trigger(GameBoard& newBoard, const Flight& flight, std::shared_ptr<RocketData> newData) {
    board = &newBoard;
    data = std::move(newData);
    direction = flight.direction;
    cell = flight.cell;
    numMoves = 0;
    isFlying = true;
    Object().SetParent(board->boardCenter.Get());
    Object().SetPosition(flight.from);
    Object().SetLocalEulerAngles({0, 0, AngleOf(direction)});
    // Needs data, board and direction, which are set above. A value given by the flight wins over
    // the shared rule.
    shouldTriggerGravity = flight.triggersGravity.value_or(data->ShouldTriggerGravity(*board, direction));

    const bool isUpright = direction == Up || direction == Down;
    // Both lines are compared with Reach, which grows along the flight, so one positive number
    // serves opposite directions. Sideways, gravity starts at 1.1 * 5.4 = 5.94 and the flight ends
    // at 1.25 * 5.4 = 6.75.
    gravityLine = isUpright ? board->grid.GetTopOfBoardByColumn(data->origin.x) - cellSize / 2 : 1.1f * edgeX;
    endLine = isUpright ? 1.2f * edgeY : 1.25f * edgeX;

    // WhenStepDone moves to the next cell before it damages, so the starting cell gets its own hit
    // only here.
    if (flight.damageOnStart) DamageFromRocket();
    Step(flight.delay);
}

std::string FlyingFirework::ToString() const {
    return Engine::Format("Firework ({0}) at {1}", Engine::NameOf(direction), cell.ToString());
}

void FlyingFirework::WhenDisabled() {
    isFlying = false;
    data.reset();
}

// Projects the position on the direction: at y = -3 a rocket going Down has a reach of 3, one
// going Up has -3.
float FlyingFirework::Reach() const {
    const Engine::Vec3 place = Object().Position();
    const auto [dx, dy] = StepOf(direction);
    return place.x * static_cast<float>(dx) + place.y * static_cast<float>(dy);
}

void FlyingFirework::CheckGravity() {
    if (shouldTriggerGravity && Reach() >= gravityLine) LetFall();
}

// Clearing the flag first keeps CheckGravity from firing again in the next frame.
void FlyingFirework::LetFall() {
    shouldTriggerGravity = false;
    data->hasLetFall = true;
    board->rockets.TriggerRocketOnExit(*data);
}

void FlyingFirework::EveryFrame() {
    if (isFlying) CheckGravity();
}

void FlyingFirework::Step(float delay) {
    const auto [dx, dy] = StepOf(direction);
    const Engine::Vec3 to = Object().Position() + Engine::Vec3{static_cast<float>(dx) * cellSize,
                                                               static_cast<float>(dy) * cellSize, 0};
    // Steps get faster: at a velocity of 24 the second runs at 30 units a second and the third at
    // 36. The first takes half of its computed time.
    const float duration =
        cellSize / (velocity + 6 * static_cast<float>(numMoves)) * (numMoves == 0 ? 0.5f : 1);
    const auto way = numMoves == 0 ? Engine::Easing::InQuart : easing;
    ++numMoves;
    // The tween can outlast this component, so the callback holds a handle and does nothing once
    // that is dead.
    Engine::Handle<FlyingFirework> self = this;
    Engine::Tweens::Current().Move(Object(), to, duration).Delay(delay).Ease(way).Then([self] {
        if (self) self->WhenStepDone();
    });
}

void FlyingFirework::WhenStepDone() {
    cell = cell + StepOf(direction);
    DamageFromRocket();
    // A hole on the way down makes this rocket let pieces fall too, even if its firing left that
    // to another. CheckGravity still holds it back until the line is passed.
    if (direction == Down && board->grid.IsHoleTile(cell.x, cell.y)) shouldTriggerGravity = true;
    CheckGravity();
    if (Reach() < endLine) return Step();

    isFlying = false;
    // Again for what it has hit since pieces were let fall.
    if (shouldTriggerGravity || data->hasLetFall) LetFall();
    if (data->onComplete) data->onComplete();
    // It has left the board, but not yet every screen.
    const auto [dx, dy] = StepOf(direction);
    const Engine::Vec3 way{static_cast<float>(dx), static_cast<float>(dy), 0};
    // Half the velocity in half a second keeps the rocket at its base speed while the pool waits.
    Engine::Tweens::Current().Move(Object(), Object().Position() + way * (velocity / 2), 0.5f);
    Engine::Handle<FlyingObject> flyer = Get<FlyingObject>();
    board->After(0.5f, [board = board, flyer] {
        if (flyer) board->collection.ReturnFlyingObjectToPool(*flyer);
    });
}

void FlyingFirework::DamageFromRocket() {
    const auto [x, y] = cell;
    // Above the board it would hit what comes in behind it.
    if (board->grid.GetTilePosition(x, y).y > board->grid.GetTopOfBoardByColumn(x)) return;
    Tile* piece = board->grid.GetTile(x, y);
    const bool isCovered = board->grid.GetElementOnTop(x, y);
    // An empty cell can still hold an element, so it is damaged without a piece. An uncovered
    // piece is left to HitPieceAt.
    if (!piece || isCovered) {
        board->damage.DamageElement(x, y, {.moveNumber = data->moveNumber, .origin = DamageOrigin::firework});
    }
    // A cover takes the hit for the piece below it.
    if (piece && isCovered) data->AddTileHit(*piece);
    HitPieceAt(cell, false);
    // Going up, it meets pieces that come down.
    if (direction == Up) {
        HitPieceAt({x, y - 1}, true);
        HitPieceAt({x, y + 1}, true);
    }
}

void FlyingFirework::HitPieceAt(Coord at, bool onlyFalling) {
    Tile* tile = board->grid.GetTile(at.x, at.y);
    if (!tile || board->grid.GetElementOnTop(at.x, at.y) || !tile->CanPowerupDamage() ||
        tile->isCreatingPowerup)
        return;
    // Pieces that take several hits may be struck again; others are skipped once any rocket of
    // this firing has hit them.
    if (data->HasHit(*tile) && !BoardDamage::IsMultiDamageable(tile)) return;
    const Engine::Vec3 away = tile->Object().Position() - Object().Position();
    // Compares squares to spare a root. A falling piece can be far from the cell it is booked in,
    // so it must be within 1.5 units; a resting one is passed over when only falling ones are
    // wanted.
    const bool isNear = away.x * away.x + away.y * away.y < 1.5f * 1.5f;
    if (tile->IsFalling() ? !isNear : onlyFalling) return;
    data->AddTileHit(*tile);

    const int move = data->moveNumber;
    const bool isUpright = direction == Up || direction == Down;
    const auto* rocket = As<Firework>(tile);
    // A rocket that lies along the way goes off across it.
    if (rocket && !tile->IsFalling() && isUpright == (rocket->Direction() == FireworkDirection::Vertical)) {
        // Both sides of the test are true for upright and false for sideways, so equality means
        // parallel. A rocket flying Left into a horizontal one thus sets off a vertical one.
        board->damage.DamageElement(at.x, at.y, {.moveNumber = move, .origin = DamageOrigin::firework});
        // What goes off is another one in its place.
        tile->UpdateGameState(board->gameState);
        board->damage.RemoveTile(*tile, {.showFx = true});
        board->wingedBombs.CreateAndExplodePowerup(
            at.x, at.y, isUpright ? PowerupType::HorizontalFirework : PowerupType::VerticalFirework, move);
        return;
    }
    board->damage.Damage(tile,
                         {.moveNumber = move, .origin = DamageOrigin::firework, .allowDmgElement = true});
}

}  // namespace Rivoze::Source::Match3
