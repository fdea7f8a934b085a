#pragma once

#include <map>

#include "game/match3/pools/Pools.h"

namespace Rivoze::Source::Match3 {

// Pools by the name of what they hand out: the template of that name within a folder. A pool is made when it
// is first asked for; those that every level needs are filled before play, as "match3/pools.json" says.
template <class PoolType>
class PoolSet : public Engine::Component {
public:
    explicit PoolSet(std::string folder) : folder(std::move(folder)) {}

    PoolType& operator[](Engine::Name name) {
        PoolType*& pool = pools[name];
        if (!pool) pool = &Make(name.Text());
        return *pool;
    }
    auto& Take(Engine::Name name) { return (*this)[name].GetObject(); }

    void InitPools(const Engine::OrderedMap<std::string, int>& sizes) {
        for (const auto& [name, size] : sizes) {
            if (!name.starts_with(folder)) continue;
            PoolType& pool = (*this)[Engine::Name(std::string_view(name).substr(folder.size()))];
            pool.initialSize = size;
            pool.Initialize();
        }
    }
    // Takes back whatever is still out.
    void ResetPools() {
        for (PoolType* pool : made) pool->Reset();
    }

private:
    PoolType& Make(const std::string& name) {
        PoolType& pool = Object().AddChild(name).template Add<PoolType>();
        pool.prefab = {folder + name};
        made.push_back(&pool);
        return pool;
    }

    std::string folder;
    std::unordered_map<Engine::Name, PoolType*> pools;
    std::vector<PoolType*> made;
};

// Pieces by their kinds.
class TilePools : public PoolSet<TilePool> {
public:
    TilePools() : PoolSet("pieces/") {}

    TilePool& GetCandyPool(CandyColor color);
    TilePool& GetPowerupPool(PowerupType type);
    TilePool& GetSpecialBlockPool(SpecialBlockType type);
    TilePool& GetMovingGoalPool(MovingGoalType type);
    TilePool& GetElementPool(ElementType type);
};

// What the board itself is made of: the squares below the cells, its border, what a finger meets.
class BoardPools : public PoolSet<ObjectPool> {
public:
    BoardPools() : PoolSet("board/") {}
};

// What flies over the board.
class FlyingObjectPools : public PoolSet<FlyingObjectPool> {
public:
    FlyingObjectPools() : PoolSet("flights/") {}

    FlyingObject& TakeCollectedCandy(CandyColor color);
};

// Effects. Pieces show theirs through `Burst`.
class ParticlePools : public PoolSet<ParticlePool> {
public:
    ParticlePools() : PoolSet("fx/") {}

    // Plays an effect at a place in the world, below an object that it then goes along with.
    PooledParticle& Burst(Engine::Name effect, Engine::SceneObject& parent, Engine::Vec3 place);
};

}  // namespace Rivoze::Source::Match3
