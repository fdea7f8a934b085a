#include "game/raid/RaidPrizeButtonController.h"

#include <utility>

namespace Game {

void RaidPrizeButtonController::Initialize(Engine::Name backIcon) {
    buttonBackIconImage->SetSprite(backIcon);
    SetClickable(false);
}

void RaidPrizeButtonController::ReInit() {
    if (std::exchange(isAboveOthers, false)) --canvas->order;
    prize = {};
    isTurning = false;
    Play("Waits");
}

void RaidPrizeButtonController::Reveal(Engine::Name newPrize) {
    prize = newPrize;
    isTurning = true;
    SetClickable(false);
    Play("Turned");
}

void RaidPrizeButtonController::ShowWin(Engine::Color glow) {
    glowImage->SetColor(glow);
    if (!std::exchange(isAboveOthers, true)) ++canvas->order;
    Play("Wins");
}

void RaidPrizeButtonController::ShowPrize() {
    prizeImage->SetSprite(prize);
    buttonBackRoot->SetActive(false);
}

}  // namespace Game
