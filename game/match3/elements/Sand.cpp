#include "game/match3/elements/Sand.h"

#include "engine/animation/TweenManager.h"
#include "game/match3/board/GameBoard.h"

namespace Rivoze::Source::Match3 {

void Sand::FlyIn(Engine::Vec3 from) {
    SetPositionAndDamageLock(Locks::spawning, true);
    const Engine::Vec3 place = Object().LocalPosition();
    Object().SetLocalPosition({from.x, from.y, place.z});

    auto& tweens = *Engine::TweenManager::Instance;
    Engine::Handle<Sand> sand = this;
    tweens.Scale(Object(), {1.5f, 1.5f, 1.5f}, 0.5f, [sand] {
        if (sand) Engine::TweenManager::Instance->Scale(sand->Object(), {1, 1, 1}, 0.2f);
    });
    tweens.Move(
        Object(), place, 0.75f,
        [sand] {
            if (!sand) return;
            sand->SetPositionAndDamageLock(Locks::spawning, false);
            sand->UpdateSprite();
        },
        0, Engine::Easing::InOutBack);
}

void Sand::Refill() {
    SetPositionAndDamageLock(Locks::updating, true);
    Engine::Handle<Sand> sand = this;
    Engine::TweenManager::Instance->Scale(
        Object(), Object().LocalScale(), 0.75f,
        [sand] {
            if (!sand) return;
            sand->Init(sand->board, fullHealth, nullptr, sand->elementLayer);
            sand->UpdateSprite();
        },
        0, Engine::Easing::InOutBack);
}

}  // namespace Rivoze::Source::Match3
