/*
 * Turns a mole in or out after each move, with health one while out and two plus a damage lock
 * while hidden.
 */
#include "game/match3/movinggoals/WhackAMole.h"

#include "game/sound/Sfx.h"

namespace Rivoze::Source::Match3 {

namespace {

const Engine::Name hidden = "isActiveLock";

}  // namespace

void WhackAMole::Init(GameBoard* newBoard, int numHp, ParticlePools* newFxPool) {
    MovingGoal::Init(newBoard, numHp, newFxPool);
    SetDamageLock(hidden, !IsActive());
    PlayIdleAnim();
}

void WhackAMole::PlayIdleAnim() { PlayAnimation(IsActive() ? "Idle" : "OffIdle"); }

void WhackAMole::WhenMoveEnded(int movesLeft) {
    // Drops a swap that still waits, so that its late health change can't land after the new one.
    swapping.Stop();
    swapping = Start(SwapActiveState(movesLeft == 1));
}

Engine::Routine WhackAMole::SwapActiveState(bool setVulnerable) {
    // On the last move this holds even for a mole already out, so it stays hittable.
    const bool comesOut = setVulnerable || !IsActive();
    PlayAnimation(comesOut ? "On" : "Off");
    co_await Engine::Seconds(comesOut ? 0.18333334 : 0.33333334);
    InitHealthData(comesOut ? 1 : 2);
    SetDamageLock(hidden, !comesOut);
    UpdateSprite();
    Game::PlaySFX(comesOut ? "sfx_gp_obstacle_mole_show" : "sfx_gp_obstacle_mole_hide");
}

}  // namespace Rivoze::Source::Match3
