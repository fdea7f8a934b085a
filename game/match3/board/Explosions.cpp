/*
 * Runs explosions as routines that hit the pieces around a cell in waves, from the centre
 * outwards. Bombs caught in the area aren't hit with the rest but queued, and each then goes off
 * in turn with an area of its own, which may queue more. One Blast gathers the cells and bombs of
 * the whole chain. The emptied cells are handed to gravity at the very end, so nothing falls in
 * between the waves.
 */
#include "game/match3/board/Explosions.h"

#include <cmath>
#include <map>

#include "engine/audio/Haptics.h"
#include "game/match3/board/BoardDamage.h"
#include "game/match3/board/BoardGrid.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/Gravity.h"
#include "game/match3/board/LevelGoals.h"
#include "game/match3/board/SwapInput.h"
#include "game/match3/board/WingedBombs.h"
#include "game/match3/pieces/DamageOrigin.h"
#include "game/match3/pieces/Element.h"
#include "game/match3/pieces/Powerup.h"

namespace Rivoze::Source::Match3 {

namespace {

// What an explosion sets off instead of hitting it.
Powerup* BombIn(Tile* tile) {
    // Rockets and colour orbs aren't bombs here, so an explosion damages them like other pieces.
    Powerup* powerup = As<Powerup>(tile);
    const bool isBomb =
        powerup && (powerup->type == PowerupType::TNT || powerup->type == PowerupType::WingedBomb);
    return isBomb ? powerup : nullptr;
}

void GiveFeedback(GameBoard& board, int radius) {
    using Engine::Haptic;
    // Radius 0 or 1 gives a light tap and no shake, 2 or 3 a medium one, and 4 or more the
    // strongest.
    if (radius >= 2) board.ShakeCamera(radius >= 4 ? 0.25f : 0.15f);
    Engine::Haptics::Current().Play(radius >= 4   ? Haptic::HeavyImpact
                                    : radius >= 2 ? Haptic::MediumImpact
                                                  : Haptic::LightImpact);
}

}  // namespace

struct Explosions::Blast {
    int moveNumber;
    std::vector<Coord> cells;  // that may be empty now
    std::vector<Engine::Handle<Powerup>> bombs;
};

Explosions::Area Explosions::GetExplosionTilesByDistance(int originX, int originY, int radius,
                                                         bool includeDiagonal,
                                                         std::vector<Engine::Handle<Powerup>>* bombs) const {
    Area area;
    // A radius for the whole board may be far larger than the board. Cut to the longer side, it
    // still reaches every cell from any origin on the board.
    radius = std::min(radius, std::max(board.Width(), board.Height()));
    const auto add = [&](Tile* tile, int distance) {
        // A tile met again through another cell keeps its first distance. If it can take several
        // hits, each further meeting adds one.
        if (ExplosionInfo* known = area.Find(tile)) {
            if (BoardDamage::IsMultiDamageable(tile)) ++known->numHits;
        } else {
            area.Set(tile, {distance, 1});
        }
    };
    for (int y = originY - radius; y <= originY + radius; ++y) {
        for (int x = originX - radius; x <= originX + radius; ++x) {
            if (radius <= 0 || !board.grid.Contains(x, y)) continue;
            const bool isOrigin = x == originX && y == originY;
            // Without diagonals the area is a cross: the origin's row and column.
            if (!includeDiagonal && x != originX && y != originY) continue;
            Tile* tile = board.grid.GetTile(x, y);
            Element* element = board.grid.GetElement(x, y);
            // Distance counts square rings, so a cell 2 across and 1 up is at 2. The origin shares
            // the first wave with its neighbours.
            const int distance = isOrigin ? 1 : std::max(std::abs(x - originX), std::abs(y - originY));
            if (tile && !(element && element->IsAboveTile())) {
                // A piece that can't be hit shields what is under it.
                if (!tile->CanPowerupDamage()) continue;
                Powerup* bomb = bombs && !isOrigin ? BombIn(tile) : nullptr;
                if (!bomb) {
                    add(tile, distance);
                    continue;
                }
                // Locked until its turn in Explode, which releases it right before the damage.
                bomb->SetPositionAndDamageLock(Locks::consecutive, true);
                bombs->push_back(bomb);
                if (element && element->CanPowerupDamage()) add(element, distance);
            } else if (element && element->CanPowerupDamage() && !area.Contains(element)) {
                // One that covers several cells is as near as its root.
                const int dx = std::abs(element->x - originX), dy = std::abs(element->y - originY);
                const int away = isOrigin ? 1 : std::max(dx, dy);
                // An element over the origin is hit in any case. Elsewhere its root must lie
                // within the radius, and on the cross if there are no diagonals: with radius 2, a
                // root 3 cells away isn't hit even if the element reaches into the area.
                if (isOrigin || (away <= radius && (includeDiagonal || dx == 0 || dy == 0)))
                    add(element, away);
            }
        }
    }
    return area;
}

void Explosions::Explosion(const ExplosionSettings& settings) { board.Start(ExplosionCoroutine(settings)); }

// The settings are taken by value, because the routine outlives the caller's reference.
Engine::Routine Explosions::ExplosionCoroutine(ExplosionSettings settings) {
    // Settled before any wait, so the whole chain counts for the move that was current when it
    // began.
    if (settings.moveNumber == -1) settings.moveNumber = board.movesPlayed;
    co_await Explode(settings);
    board.goals.CheckToNotifyChangingGoalsOnMove();
}

Engine::Routine Explosions::Explode(ExplosionSettings settings) {
    // The tokens live as long as this routine, through all chained bombs and until gravity has
    // been told.
    const Engine::Token exploding = board.motions.Begin(Motion::Blast);
    Engine::Token everywhere, lock;
    if (settings.radius >= ExplosionSettings::wholeBoard) everywhere = overWholeBoard.Take();
    if (settings.lockBoard) lock = board.input.LockInput("explosion");
    if (settings.delay > 0) co_await Engine::Seconds(settings.delay);
    GiveFeedback(board, settings.radius);

    // The origin is listed from the start, so its cell is looked at even if nothing there is hit.
    Blast blast{settings.moveNumber, {{settings.x, settings.y}}, {}};
    Area area = GetExplosionTilesByDistance(settings.x, settings.y, settings.radius, settings.includeDiagonal,
                                            &blast.bombs);
    const auto sparedAt = [&](Coord center) {
        return settings.canDestroyOrigin ? std::nullopt : std::optional(center);
    };
    co_await RunWaves(blast, std::move(area), sparedAt({settings.x, settings.y}));
    // Goes by index because RunWaves adds to the list while it is walked. The handle is copied for
    // the same reason: a reference would dangle once the vector grows.
    for (std::size_t next = 0; next < blast.bombs.size(); ++next) {
        const auto bomb = blast.bombs[next];
        if (!bomb) continue;
        // Cell, place and type are read first, as the bomb may be gone after the damage.
        const Coord cell = bomb->GetCoord();
        const Engine::Vec3 place = bomb->Object().Position();
        const bool flies = bomb->type == PowerupType::WingedBomb;
        bomb->SetDamageLock(Locks::consecutive, false);
        // It goes off within this explosion, not by itself.
        board.damage.Damage(bomb.Get(), {.moveNumber = blast.moveNumber,
                                         .origin = DamageOrigin::explosion,
                                         .onDestroyAllowed = false,
                                         .allowDmgElement = true});
        blast.cells.push_back(cell);
        if (flies) board.wingedBombs.SpawnWingedBomb(blast.moveNumber, place);
        // A chained bomb has its own reach, whatever the first radius was: TNT takes a square of 5
        // by 5 cells, a winged bomb a cross of five.
        area = GetExplosionTilesByDistance(cell.x, cell.y, flies ? 1 : 2, !flies, &blast.bombs);
        co_await RunWaves(blast, std::move(area), sparedAt(cell));
    }

    co_await Engine::Seconds(0.24 + settings.delayGravity);
    for (const auto [x, y] : blast.cells) board.gravity.OnTileExit(x, y, 0);
}

Engine::Routine Explosions::RunWaves(Blast& blast, Area area, std::optional<Coord> spared) {
    constexpr int framesBetweenWaves = 2;
    struct Target {
        Engine::Handle<Tile> tile;
        int numHits;
    };
    // The map sorts by distance, which makes the waves run outwards.
    std::map<int, std::vector<Target>> waves;
    for (const auto& [tile, info] : area) {
        if (tile->isCreatingPowerup || tile->GetCoord() == spared) continue;
        // Everything is held in place before the first wave, so that later targets don't move
        // while earlier ones are hit.
        tile->SetPositionLock(Locks::explosion, true);
        waves[info.distance].push_back({tile, info.numHits});
    }
    for (const auto& [distance, targets] : waves) {
        for (const auto& [tile, numHits] : targets) {
            if (!tile || !tile->Object().IsActive()) continue;
            tile->SetPositionLock(Locks::explosion, false);
            // The search doesn't queue a bomb on the origin itself, so it turns up here and joins
            // the queue instead of being hit.
            if (Powerup* bomb = BombIn(tile.Get())) {
                bomb->SetPositionAndDamageLock(Locks::consecutive, true);
                blast.bombs.push_back(bomb);
                continue;
            }
            // Noted before the damage, after which the tile may no longer exist. That is also why
            // the loop below checks the handle before each hit.
            blast.cells.push_back(tile->GetCoord());
            for (int hit = 0; hit < numHits && tile; ++hit) {
                board.damage.Damage(tile.Get(), {.moveNumber = blast.moveNumber,
                                                 .origin = DamageOrigin::explosion,
                                                 .allowDmgElement = true});
            }
        }
        co_await Engine::Frames(framesBetweenWaves);
    }
}

}  // namespace Rivoze::Source::Match3
