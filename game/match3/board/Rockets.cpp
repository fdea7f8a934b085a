/*
 * Launches the flights that sweep rows and columns, and tells gravity afterwards which lines to
 * let fall. Flights of one rocket share a single RocketData, which holds its origin, direction,
 * move number and the tiles hit. The combo of rocket and TNT runs as a routine: it shows one
 * effect, holds input and a motion token, launches its flights around the cell, then gives both up
 * and asks the board for the end.
 */
#include "game/match3/board/Rockets.h"

#include <cmath>

#include "game/match3/board/BoardDamage.h"
#include "game/match3/board/BoardGrid.h"
#include "game/match3/board/BoardRest.h"
#include "game/match3/board/CollectionFlights.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/Gravity.h"
#include "game/match3/board/SwapInput.h"
#include "game/match3/pieces/DamageOrigin.h"
#include "game/match3/pieces/Tile.h"
#include "game/match3/pools/PoolSets.h"
#include "game/sound/Sfx.h"

namespace Rivoze::Source::Match3 {

using enum CardinalDirection;

void Rockets::Launch(const FlyingFirework::Flight& flight, const std::shared_ptr<RocketData>& data,
                     bool isVisible) {
    FlyingObject& flyer = board.flyingObjectPools->Take(isVisible ? "Firework" : "InvisibleFirework");
    board.collection.Register(FlightKind::Rocket, flyer);
    flyer.Get<FlyingFirework>()->Trigger(board, flight, data);
}

void Rockets::SpawnFakeRocket(int x, int y, FireworkDirection direction, int moveNumber) {
    const auto data = std::make_shared<RocketData>();
    data->origin = {x, y};
    data->direction = direction;
    data->moveNumber = moveNumber;
    // The start cell is recorded and damaged here, before the two halves leave. An empty cell
    // skips this.
    if (Tile* tile = board.grid.GetTileOrElementOnTop(x, y)) {
        data->AddTileHit(*tile);
        board.damage.Damage(
            tile, {.moveNumber = moveNumber, .origin = DamageOrigin::firework, .allowDmgElement = true});
    }
    const bool isUpright = direction == FireworkDirection::Vertical;
    for (const CardinalDirection way : {isUpright ? Down : Left, isUpright ? Up : Right}) {
        Launch({.cell = {x, y}, .from = board.grid.GetTilePosition(x, y), .direction = way}, data);
    }
    Game::PlaySFX("sfx_gp_booster_rocket_activate");
}

// For RocketBomb at (4, 4) this reports columns 3, 4 and 5, then rows 3, 4 and 5, so the nine
// cells where they cross are reported twice. Without a combo only the rocket's own line is
// reported.
void Rockets::TriggerRocketOnExit(const RocketData& data) {
    const auto exitRow = [&](int y) {
        for (int x = 0; x < board.Width(); ++x) board.gravity.OnTileExit(x, y, 0);
    };
    const auto exitColumn = [&](int x) {
        for (int y = 0; y < board.Height(); ++y) board.gravity.OnTileExit(x, y, 0);
    };
    const auto [x, y] = data.origin;
    if (data.combo == RocketData::Combo::RocketBomb) {
        for (const int side : {-1, 0, 1}) exitColumn(x + side);
        for (const int side : {-1, 0, 1}) exitRow(y + side);
        return;
    }
    const bool isBoth = data.combo == RocketData::Combo::RocketRocket;
    if (isBoth || data.direction == FireworkDirection::Horizontal) exitRow(y);
    if (isBoth || data.direction == FireworkDirection::Vertical) exitColumn(x);
}

void Rockets::RocketTntCombo(Coord cell, Engine::Vec3 place, std::shared_ptr<RocketData> data) {
    // One handle serves all combos: a new one stops the one before.
    rocketTntCombo.Stop();
    rocketTntCombo = board.Start(RocketTNTComboCoroutine(cell, place, std::move(data)));
}

Engine::Routine Rockets::RocketTNTComboCoroutine(Coord cell, Engine::Vec3 place,
                                                 std::shared_ptr<RocketData> data) {
    PooledGameObject& effect = board.boardPools->Take("TntFireworkCombo");
    effect.Object().SetParent(board.boardCenter.Get());
    effect.Object().SetPosition(place);
    // Both tokens hold for as long as they are kept; setting them to null below lets go.
    Engine::Token crossing = board.motions.Begin(Motion::RocketsCross);
    Engine::Token lock = board.input.LockInput("rocket tnt combo");
    co_await Engine::Seconds(1.15);

    board.ShakeCamera(0.25f);
    Engine::Haptics::Current().Play(Engine::Haptic::HeavyImpact);
    LaunchAround(cell, place, data);
    co_await Engine::Seconds(0.66);
    lock = nullptr;
    effect.pool->ReturnObject(effect);
    co_await Engine::EndOfFrame();
    // Dropped before the question, so this combo no longer counts as a motion when the board is
    // asked for its end.
    crossing = nullptr;
    board.rest.AskForEnd();
}

void Rockets::LaunchAround(Coord cell, Engine::Vec3 place, const std::shared_ptr<RocketData>& data) {
    // The longest of the flights calls the refill, when all the others are past.
    const float upwards = board.grid.GetTopOfBoardByColumn(cell.x) - place.y;
    const float sideways = 0.9f * 5.4f + std::abs(place.x);
    // With place.x at -1, sideways is 4.86 + 1 = 5.86. A column top 6 above makes Up the last; one
    // 5 above makes it Right, the farther side.
    const CardinalDirection last = upwards >= sideways ? Up : place.x < 0 ? Right : Left;
    for (int dx = -1; dx <= 1; ++dx) {
        for (int dy = -1; dy <= 1; ++dy) {
            // The middle cell launches nothing. Four side cells send one flight each and four
            // corners two, which makes twelve: both ways along three rows and three columns.
            if (dx == 0 && dy == 0) continue;
            const Coord from = cell + Coord{dx, dy};
            const CardinalDirection way = BoardGrid::GetDirection(dx, dy);
            FlyingFirework::Flight flight{from, board.grid.GetTilePosition(from.x, from.y), way, way == last,
                                          true};
            Launch(flight, data, false);
            if (dx == 0 || dy == 0) continue;
            flight.direction = BoardGrid::GetDirection(dx, dy, way);
            // The corner's first flight already deals with the start cell and, if it is the last,
            // with gravity. The second must not do either again.
            flight.triggersGravity = flight.damageOnStart = false;
            Launch(flight, data, false);
        }
    }
}

}  // namespace Rivoze::Source::Match3
