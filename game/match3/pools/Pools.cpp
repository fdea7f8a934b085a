/*
 * Readies pieces for their next use, sends back the effects that hang on them, and returns plain
 * objects when their time is up.
 */
#include "game/match3/pools/Pools.h"

#include "engine/core/Clock.h"
#include "game/match3/pieces/Element.h"

namespace Rivoze::Source::Match3 {

void TilePool::ReturnEffects(const Tile& tile) {
    for (PooledParticle* effect : tile.Object().GetAllInChildren<PooledParticle>()) effect->ReturnObject();
}

void TilePool::WhenReset(Tile& tile) {
    // An element's `Init` also takes a layer, which the general one cannot reset.
    if (Element* element = As<Element>(&tile)) {
        element->Init(nullptr, tile.startHealth, nullptr, LevelElement::unsetLayer);
    } else {
        tile.Init(nullptr, tile.startHealth, nullptr);
    }
}

void AutoKillPooled::EveryFrame() {
    accTime += Engine::Clock::Current().DeltaSeconds();
    if (accTime < time) return;
    // Without a PooledGameObject beside it, the object stays.
    if (PooledGameObject* pooled = Get<PooledGameObject>()) pooled->pool->ReturnObject(*pooled);
}

}  // namespace Rivoze::Source::Match3
