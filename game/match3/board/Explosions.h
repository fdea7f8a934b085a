#pragma once

#include <optional>
#include <vector>

#include "engine/async/Routine.h"
#include "engine/core/Handle.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Tokens.h"
#include "game/match3/level/Coord.h"

namespace Rivoze::Source::Match3 {

class GameBoard;
class Powerup;
class Tile;

struct ExplosionSettings {
    int x = 0, y = 0;
    // In cells; `wholeBoard` for all of it.
    int radius = 2;
    float delay = 0;
    // A square instead of a plus.
    bool includeDiagonal = true;
    // The player waits meanwhile.
    bool lockBoard = false;
    // Whether it hits the piece in its middle, too.
    bool canDestroyOrigin = true;
    // Before pieces fall again.
    float delayGravity = 0;
    int moveNumber = -1;

    static constexpr int wholeBoard = 999;
};

// Hits everything around a cell, in waves from the middle. Bombs that it meets go off after it, one by one.
class Explosions {
public:
    explicit Explosions(GameBoard& board) : board(board) {}

    void Explosion(const ExplosionSettings& settings);

    // Not while the whole board explodes.
    bool CanPlaceSpawningMovingGoals() const { return !overWholeBoard.AnyOut(); }

    // A piece within reach, the wave that reaches it, and how often it is hit.
    struct ExplosionInfo {
        int distance = 0;
        int numHits = 1;
    };
    using Area = Engine::OrderedMap<Tile*, ExplosionInfo>;
    // Bombs are left out and put into the list, if there is one.
    Area GetExplosionTilesByDistance(int x, int y, int radius, bool includeDiagonal,
                                     std::vector<Engine::Handle<Powerup>>* bombs = nullptr) const;

private:
    struct Blast;
    Engine::Routine ExplosionCoroutine(ExplosionSettings settings);
    Engine::Routine Explode(ExplosionSettings settings);
    // Spares the piece that stands in a cell, if one is given.
    Engine::Routine RunWaves(Blast& blast, Area area, std::optional<Coord> spared);

    GameBoard& board;
    Engine::Tokens overWholeBoard;
};

}  // namespace Rivoze::Source::Match3
