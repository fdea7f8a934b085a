/*
 * Animates sand that flies to its cell or is filled up again. Both ways lock the piece first and
 * finish in a tween's callback, which checks through a handle that the sand still exists.
 */
#include "game/match3/elements/Sand.h"

#include "engine/animation/Tweens.h"
#include "game/match3/board/BoardGrid.h"
#include "game/match3/board/GameBoard.h"

namespace Rivoze::Source::Match3 {

void Sand::FlyIn(Engine::Vec3 from) {
    SetPositionAndDamageLock(Locks::spawning, true);
    // Its pool returns it as it last looked.
    UpdateSprite();
    // The cell's place has to be read before the sand is moved away from it; its depth is kept for
    // the flight.
    const Engine::Vec3 place = Object().LocalPosition();
    Object().SetLocalPosition({from.x, from.y, place.z});

    auto& tweens = Engine::Tweens::Current();
    Engine::Handle<Sand> sand = this;
    // Growing and shrinking take 0.7 s together, so the size is back to normal just before the
    // move ends at 0.75 s.
    tweens.Scale(Object(), {1.5f, 1.5f, 1.5f}, 0.5f).Then([sand] {
        if (sand) Engine::Tweens::Current().Scale(sand->Object(), {1, 1, 1}, 0.2f);
    });
    tweens.Move(Object(), place, 0.75f).Ease(Engine::Easing::InOutBack).Then([sand] {
        if (!sand) return;
        sand->SetPositionAndDamageLock(Locks::spawning, false);
        sand->board->grid.JoinAround(*sand);
    });
}

void Sand::Refill() {
    SetPositionAndDamageLock(Locks::updating, true);
    Engine::Handle<Sand> sand = this;
    Engine::Tweens::Current().Scale(Object(), {1, 1, 1}, 0.75f).Ease(Engine::Easing::InOutBack).Then([sand] {
        if (!sand) return;
        // Health is restored when the tween ends, not when the refill begins.
        sand->Init(sand->board, fullHealth, nullptr, sand->elementLayer);
        sand->UpdateSprite();
    });
}

}  // namespace Rivoze::Source::Match3
