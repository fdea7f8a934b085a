#include "game/events/arcade/CoinSideStopperController.h"

#include <algorithm>

namespace Game {

void CoinSideStopperController::WhenEnabled() {
    space->stepping.Subscribe(Engine::Handle<CoinSideStopperController>(*this), [this](float seconds) {
        if (isMoving) MoveStopper(seconds);
    });
}

void CoinSideStopperController::ResetStopper(bool raised) {
    isRaised = raised;
    at = raised ? raisedAt : loweredAt;
    left->JumpTo({-at, 0, 0});
    right->JumpTo({at, 0, 0});
    SetSolid(raised);
}

void CoinSideStopperController::ToggleSideStopper(bool raised) {
    if (isMoving || raised == isRaised) return;
    isRaised = raised;
    isMoving = true;
    SetSolid(true);
}

void CoinSideStopperController::MoveStopper(float seconds) {
    const float goal = isRaised ? raisedAt : loweredAt;
    at = isRaised ? std::max(goal, at - speed * seconds) : std::min(goal, at + speed * seconds);
    left->MoveTo({-at, 0, 0});
    right->MoveTo({at, 0, 0});
    if (at != goal) return;
    isMoving = false;
    SetSolid(isRaised);
    moved(isRaised);
}

void CoinSideStopperController::SetSolid(bool isSolid) {
    left->SetSolid(isSolid);
    right->SetSolid(isSolid);
}

}  // namespace Game
