/*
 * Maps kinds of candies, pieces and effects to the names under which the pool sets keep their
 * pools. The getters go through `operator[]`, so the first request for a kind makes its pool, and
 * an enumerator's name has to match its template's name within the folder.
 */
#include "game/match3/pools/PoolSets.h"
#include "game/match3/level/SpecialBlockType.h"

#include "engine/core/EnumNames.h"

namespace Rivoze::Source::Match3 {

using Engine::Name;
using Engine::NameOf;

// The name is taken from CandyType, so a color must have the same number there.
TilePool& TilePools::GetCandyPool(CandyColor color) { return (*this)[NameOf(static_cast<CandyType>(color))]; }
TilePool& TilePools::GetPowerupPool(PowerupType type) { return (*this)[NameOf(type)]; }
TilePool& TilePools::GetSpecialBlockPool(SpecialBlockType type) { return (*this)[NameOf(type)]; }
TilePool& TilePools::GetMovingGoalPool(MovingGoalType type) { return (*this)[NameOf(type)]; }
TilePool& TilePools::GetElementPool(ElementType type) { return (*this)[NameOf(type)]; }

FlyingObject& FlyingObjectPools::TakeCollectedCandy(CandyColor color) {
    return Take(NameOf(static_cast<CandyType>(color)));
}

PooledParticle& ParticlePools::Burst(Name effect, Engine::SceneObject& parent, Engine::Vec3 place) {
    PooledParticle& particle = Take(effect);
    particle.Object().SetParent(&parent, false);
    // Set after the parent, because changing the parent later could shift a place given in the
    // world.
    particle.Object().SetPosition(place);
    return particle;
}

}  // namespace Rivoze::Source::Match3
