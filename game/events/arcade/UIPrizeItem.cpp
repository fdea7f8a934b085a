#include "game/events/arcade/UIPrizeItem.h"
#include "game/ui/NumberText.h"

namespace Game {

void UIPrizeItem::SetPrizeAmount(Engine::Name picture, int amount) {
    prizeImage->SetSprite(picture);
    prizeAmount->SetText(NumberText(amount));
}

}  // namespace Game
