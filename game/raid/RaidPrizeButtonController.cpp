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

void RaidPrizeButtonController::ShowPrize() {
    prizeImage->SetSprite(prize);
    buttonBackRoot->SetActive(false);
}

}  // namespace Game
