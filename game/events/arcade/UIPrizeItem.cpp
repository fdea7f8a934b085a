#include "game/events/arcade/UIPrizeItem.h"
#include "game/utils/NumberLocalizationExtensions.h"

namespace Game {

using Rivoze::Global::Scripts::Utils::NumberLocalizationExtensions;

void UIPrizeItem::SetPrizeAmount(Engine::Name picture, int amount) {
    prizeImage->SetSprite(picture);
    prizeAmount->SetText(NumberLocalizationExtensions::LocalizeIntegralNoDecimals(amount));
}

}  // namespace Game
