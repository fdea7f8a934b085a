#pragma once

#include "engine/scene/Pool.h"
#include "game/match3/flights/FlyingObject.h"
#include "game/match3/pieces/Element.h"
#include "game/match3/pools/PooledParticle.h"

namespace Rivoze::Source::Match3 {

// The pools of a level, by what they hand out.

using PooledTile = Engine::PooledGeneric<Tile>;

class TilePool : public Engine::Pool<Tile> {
protected:
    void WhenMade(Tile& tile) override { tile.Object().Add<PooledTile>().pool = this; }
    void WhenTaken(Tile& tile) override { ReturnEffects(tile); }
    void WhenReturned(Tile& tile) override { ReturnEffects(tile); }
    void WhenReset(Tile& tile) override;

private:
    // Effects that hang on a piece have pools of their own.
    static void ReturnEffects(const Tile& tile);
};

class FlyingObjectPool : public Engine::Pool<FlyingObject> {
protected:
    void WhenTaken(FlyingObject& flyer) override { flyer.pool = this; }
    void WhenReturned(FlyingObject& flyer) override { flyer.Object().SetLocalPosition({}); }
};

class ParticlePool : public Engine::Pool<PooledParticle> {
protected:
    void WhenMade(PooledParticle& particle) override { particle.pool = this; }
};

// Plain objects without behaviour that the board knows of: the squares below the cells, effects that an
// animator runs.
class PooledGameObject : public Engine::PooledGeneric<PooledGameObject> {};

class ObjectPool : public Engine::Pool<PooledGameObject> {
protected:
    void WhenMade(PooledGameObject& object) override { object.pool = this; }
    void WhenReturned(PooledGameObject& object) override { object.Object().SetLocalPosition({}); }
};

// Gives its object back after a time.
class AutoKillPooled : public Engine::Component {
public:
    static auto Fields() { return Engine::Members<&AutoKillPooled::time>(); }

    float time = 2;

    void WhenEnabled() override { accTime = 0; }
    void EveryFrame() override;

private:
    float accTime = 0;
};

}  // namespace Rivoze::Source::Match3
