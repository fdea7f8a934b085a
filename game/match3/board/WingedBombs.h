#pragma once

#include <memory>
#include <optional>

#include "engine/core/Math.h"
#include "engine/core/Name.h"
#include "game/match3/level/PieceKinds.h"

namespace Rivoze::Source::Match3 {

class FlyingObject;
class FlyingTargetedFirework;
class FlyingWingedBomb;
class GameBoard;
class Tile;

// Heard as long as somebody holds it.
struct WingBeat {
    WingBeat();
    ~WingBeat();
};

// Flights that look for a target: winged bombs, alone or with something to carry, and the rockets of firework
// boxes. They strike what they find.
class WingedBombs {
public:
    explicit WingedBombs(GameBoard& board) : board(board) {}

    // Seconds that a flight without any target looks for one before it gives up.
    static constexpr float patience = 5;

    void SpawnWingedBomb(int moveNumber, Engine::Vec3 origin, float delay = 0);
    // With a TNT, or with a rocket of that direction.
    void SpawnPropellerBomb(int moveNumber, Engine::Vec3 origin);
    void SpawnPropellerRocket(int moveNumber, Engine::Vec3 origin, FireworkDirection direction);
    void SpawnTargetedFirework(int moveNumber, Engine::Vec3 origin, CandyColor color);

    // Sets out to a target, at first or after losing one.
    void FlyWingedBombObject(Engine::Vec3 origin, Tile* target, FlyingObject& flyer, float delay);
    void FlyTargetedFirework(Engine::Vec3 origin, Tile* target, FlyingObject& flyer, CandyColor color,
                             float delay = 0);

    // Lets a special piece go off in a cell without one.
    void CreateAndExplodePowerup(int x, int y, PowerupType type, int moveNumber);

private:
    FlyingWingedBomb& Take(Engine::Name flyer, int moveNumber);
    void Arrive(FlyingWingedBomb& flight);
    void Arrive(FlyingTargetedFirework& flight);
    void Strike(Tile& target, int moveNumber, Engine::Name origin, Engine::Name effect);

    GameBoard& board;
    // All wings in the air beat as one.
    std::weak_ptr<WingBeat> wings;
};

}  // namespace Rivoze::Source::Match3
