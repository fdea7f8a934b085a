#include "game/raid/RaidPrizeButtonController.h"

namespace Game {

void RaidPrizeButtonController::Initialize(Engine::Name backIcon) {
    buttonBackIconImage->SetSprite(backIcon);
    SetClickable(false);
}

void RaidPrizeButtonController::Reveal(Engine::Name newPrize) {
    prize = newPrize;
    isTurning = true;
    SetClickable(false);
    Play("Turned");
}

void RaidPrizeButtonController::ShowWin(Engine::Color glow) {
    glowImage->SetColor(glow);
    // Above all the others.
    ++canvas->order;
    Play("Wins");
}

void RaidPrizeButtonController::ShowPrize() {
    prizeImage->SetSprite(prize);
    buttonBackRoot->SetActive(false);
}

}  // namespace Game
