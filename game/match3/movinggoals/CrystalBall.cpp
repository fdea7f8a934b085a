/*
 * Keeps a goal piece closed at two health points or open at one, so the health itself is the
 * state. A hit opens a closed ball, and MovingGoal takes the hit on an open one.
 */
#include "game/match3/movinggoals/CrystalBall.h"

namespace Rivoze::Source::Match3 {

void CrystalBall::Init(GameBoard* newBoard, int numHp, ParticlePools* newFxPool) {
    MovingGoal::Init(newBoard, numHp, newFxPool);
    PlayIdleAnim();
}

void CrystalBall::PlayIdleAnim() { PlayAnimation(IsActive() ? "Idle" : "OffIdle"); }

bool CrystalBall::TakeDamage(int moveNumber, Engine::Name dmgOrigin, bool onTileExit) {
    if (IsActive()) return MovingGoal::TakeDamage(moveNumber, dmgOrigin, onTileExit);
    SwapActiveState(true);
    // It stays open for the next move.
    SetCustomLock(Locks::crystalBallMatch, true);
    Engine::Haptics::Current().Play(damagedVibration);
    return false;
}

void CrystalBall::WhenMoveEnded(int) {
    // Test the lock before clearing it: opened during move 5, it outlasts that move's end and
    // closes after 6.
    if (IsActive() && !CustomLocked(Locks::crystalBallMatch)) SwapActiveState(false);
    SetCustomLock(Locks::crystalBallMatch, false);
}

void CrystalBall::SwapActiveState(bool open) {
    InitHealthData(open ? 1 : 2);
    UpdateSprite();
    PlayAnimation(open ? "On" : "Off");
    if (open) PlayDamageSound();
}

}  // namespace Rivoze::Source::Match3
