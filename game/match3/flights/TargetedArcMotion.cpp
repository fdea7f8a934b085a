/*
 * Steers arcs that end at a piece and finds them a new one when theirs is lost. ArcMotionCoroutine
 * turns, checks the target and moves once a frame; on arrival it runs onComplete, hides the
 * picture, tells gravity about the emptied cells and returns the flyer to its pool. If the target
 * fails the check, TargetHeartbeatLost stops the arc and starts a search, whose result goes to
 * RestartFlight. Subclasses choose the new target and how to fly on.
 */
#include "game/match3/flights/TargetedArcMotion.h"

#include <cmath>
#include <numbers>

#include "engine/animation/Animator.h"
#include "engine/animation/Tweens.h"
#include "engine/core/Clock.h"
#include "game/match3/board/BoardGrid.h"
#include "game/match3/board/CollectionFlights.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/Gravity.h"
#include "game/match3/board/Spawners.h"
#include "game/match3/board/Targeting.h"
#include "game/match3/board/WingedBombs.h"
#include "game/match3/flights/FlyingObject.h"
#include "game/match3/level/SpecialBlockType.h"
#include "game/match3/pieces/SpecialBlock.h"

namespace Rivoze::Source::Match3 {

// Sets the state without starting to move. Resetting timeAlive makes the delay before turning
// count from here.
void TargetedArcMotion::Init(GameBoard& newBoard, Tile* newTarget) {
    board = &newBoard;
    target = newTarget;
    timeAlive = 0;
    flyingObject->ToggleGraphic(true);
}

void TargetedArcMotion::WhenDisabled() {
    ArcMotion::WhenDisabled();
    heartbeatLostCoroutine.Stop();
    target = nullptr;
    moveNumber = 0;
    timeAlive = 0;
}

// The handle is tested first, since the piece may have gone back to its pool. A piece that is both
// moveable and indestructible is refused, as is one over a hole.
bool TargetedArcMotion::IsTargetWorthAHit() const {
    return target && target->Object().IsActive() && target->CanPowerupDamage() &&
           !board->grid.IsHoleTile(target->x, target->y) && !(target->moveable && target->indestructible);
}

void TargetedArcMotion::TargetHeartbeatLost() {
    StopArcMotion();
    Engine::Tweens::Current().Cancel(Object());
    heartbeatLostCoroutine.Stop();
    // A routine is started just on an active object; a disabled one has already dropped its
    // target.
    if (Object().IsActive()) heartbeatLostCoroutine = Start(HeartbeatLostCoroutine());
}

Engine::Routine TargetedArcMotion::HeartbeatLostCoroutine() {
    constexpr float secondsBetweenLooks = 0.25f;
    target = nullptr;
    // With nothing left to hit it must not keep the board from coming to rest.
    for (float looked = 0; looked < WingedBombs::patience; looked += secondsBetweenLooks) {
        target = GetNewTarget();
        if (target) {
            RestartFlight();
            co_return;
        }
        co_await Engine::Seconds(secondsBetweenLooks);
    }
    board->collection.ReturnFlyingObjectToPool(*flyingObject);
}

Engine::Routine TargetedArcMotion::ArcMotionCoroutine() {
    do {
        co_await Engine::NextFrame();
        UpdateRotation();
        timeAlive += Engine::Clock::Current().DeltaSeconds();
        // Before the last step too, so that what arrives always has something to strike.
        if (!IsTargetWorthAHit()) {
            TargetHeartbeatLost();
            co_return;
        }
    } while (Move());

    // What the hit may empty: the cells of the piece, or its own and the one above.
    std::vector<Coord> targetCoords;
    // Copied before the hit, because the piece may be gone afterwards. A single piece at (3, 4)
    // gives (3, 4) and (3, 5).
    if (const auto* wide = dynamic_cast<const MultiTile*>(target.Get())) {
        targetCoords = wide->coords;
    } else if (target) {
        targetCoords = {target->GetCoord(), target->GetCoord() + Coord{0, 1}};
    }
    // Emptied before the call, so it runs once and a callback set during the call is not wiped.
    if (const auto arrived = std::exchange(onComplete, {})) arrived();
    flyingObject->ToggleGraphic(false);
    if (!CarriesPiece()) {
        // A first cell that is a spawner waits longer, 0.2625 instead of 0.15 seconds, before
        // gravity hears of it.
        const bool isRefilled =
            !targetCoords.empty() && board->spawners.IsSpawner(targetCoords[0].x, targetCoords[0].y);
        co_await Engine::Seconds(isRefilled ? 0.2625f : 0.15f);
        for (const auto [x, y] : targetCoords) board->gravity.OnTileExit(x, y, 0);
    }
    board->collection.ReturnFlyingObjectToPool(*flyingObject);
}

// --- Winged bombs

void FlyingWingedBomb::WhenDisabled() {
    TargetedArcMotion::WhenDisabled();
    // Not every flight arrives: some find nothing left to hit, others end with their level.
    wings.reset();
    carriesTnt = false;
    carriedRocket.reset();
}

// The load decides which rule picks the target, and TNT goes before a rocket. This works after the
// carried pieces are gone, since just their kinds are kept.
Tile* FlyingWingedBomb::GetNewTarget() {
    if (carriesTnt) return board->targeting.GetWbTntTarget();
    if (carriedRocket) return board->targeting.GetWbFireworkTarget(*carriedRocket);
    return board->targeting.GetWingedBombTarget();
}

void FlyingWingedBomb::RestartFlight() {
    board->wingedBombs.FlyWingedBombObject(Object().Position(), target.Get(), *flyingObject, 0.01f);
    if (auto* animator = Object().GetInChildren<Engine::Animator>()) animator->Play("Fly");
}

// --- Rockets of a firework box

void FlyingTargetedFirework::WhenEnabled() {
    TargetedArcMotion::WhenEnabled();
    // UpdateRotation leaves the object tilted, and a reused one would set out at that angle.
    Object().SetLocalRotation({});
}

void FlyingTargetedFirework::InitFw(GameBoard& newBoard, Tile* newTarget, CandyColor newColor, float delay) {
    Init(newBoard, newTarget);
    color = newColor;
    // With the default 0.75 and a delay of 0.2, it starts to turn after 0.95 seconds.
    delayBeforeLookAt = extraDelayBeforeLookAt + delay;
    flyingObject->SetSkeletonSkin("pieces/FireworkBoxItem-" + std::string(Engine::NameOf(color)));
}

void FlyingTargetedFirework::UpdateRotation() {
    if (!rotationRoot || !target || timeAlive < delayBeforeLookAt) return;
    const Engine::Vec3 way = target->TargetingRoot().Position() - Object().Position();
    // The picture points up at zero, hence the 90 degrees taken off: a target straight to the left
    // gives 180 - 90 = 90.
    const float wanted = std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float> - 90;
    const float step = rotationSpeed * Engine::Clock::Current().DeltaSeconds();
    const float angle = Object().LocalEulerAngles().z;
    // The shorter way round.
    const float turn = std::remainder(wanted - angle, 360.0f);
    // Covers a share of what is left, so the turn slows as it nears the target. At speed 5 a frame
    // of 1/60 second closes about 8 percent; the cap at 1 prevents overshooting in long frames.
    Object().SetLocalEulerAngles({0, 0, angle + turn * std::min(step, 1.0f)});
}

Tile* FlyingTargetedFirework::GetNewTarget() {
    return board->targeting.GetWingedBombTarget({SpecialBlockType::FireworkBox});
}

void FlyingTargetedFirework::RestartFlight() {
    // Hands the colour on, so the rocket looks the same after changing its target.
    board->wingedBombs.FlyTargetedFirework(Object().Position(), target.Get(), *flyingObject, color);
}

}  // namespace Rivoze::Source::Match3
