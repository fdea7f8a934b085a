#pragma once

#include <optional>
#include <vector>

#include "engine/async/Routine.h"
#include "engine/core/Handle.h"
#include "engine/core/Math.h"
#include "engine/core/Name.h"
#include "game/match3/level/Coord.h"
#include "game/match3/level/PieceKinds.h"

namespace Rivoze::Source::Match3 {

class GameBoard;
class PooledGameObject;
class Tile;

// The four helpers that a player brings along: a dart for one piece, a water gun for a row, a mallet for a
// column, and a tornado that mixes the candies.
class BoosterEffects {
public:
    explicit BoosterEffects(GameBoard& board) : board(board) {}

    bool CanUseBooster() const;
    // What a finger on a cell reaches: its piece, or what lies over it. Some covers can't be reached.
    Tile* PieceInReach(Coord cell) const;

    // A tap while one is chosen. What it can't hit costs nothing.
    void AimAt(std::optional<Coord> cell);
    void UseTornado();
    void DisableBoosterMode();

private:
    bool WouldHit(BoosterType type, Coord cell) const;
    void Begin(BoosterType type, Engine::Handle<Tile> target, Coord cell);
    Engine::Routine Use(BoosterType type, Engine::Handle<Tile> target, Coord cell);
    PooledGameObject& TakeEffect(Engine::Name name, Engine::Vec3 place) const;
    Engine::Routine Dart(Engine::Handle<Tile> target);
    Engine::Routine WaterGun(int y);
    Engine::Routine Mallet(int x);
    Engine::Routine Tornado();

    // Pieces that cover several cells are hit once.
    struct Sweep {
        std::vector<Tile*> hitTiles;
        std::vector<Coord> coordsHit;
    };
    void HitInSweep(Coord cell, Engine::Name origin, Sweep& sweep);
    void RefillAfter(const Sweep& sweep);

    GameBoard& board;
    Engine::RoutineHandle boosterCoroutine;
};

}  // namespace Rivoze::Source::Match3
