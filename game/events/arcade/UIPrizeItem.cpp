#include "game/events/arcade/UIPrizeItem.h"

namespace Game {

void UIPrizeItem::SetPrizeAmount(Engine::Name picture, const std::string& amount) {
    prizeImage->SetSprite(picture);
    prizeAmount->SetText(amount);
}

}  // namespace Game
