/*
 * Looks up a booster's goods and description, and leaves showing and selling them to
 * PurchasePopup, callback included.
 */
#include "game/level/popups/BuyBoostersPopup.h"

#include "game/level/boosters/BoosterInfo.h"

namespace Rivoze::Source::Match3 {

void BuyBoostersPopup::SetBooster(BoosterType type, std::function<void()> showBought) {
    const BoosterInfo& info = BoosterInfo::Of(type);
    Show(info.award, std::move(showBought));
    descriptionText->SetText(info.descriptionKey);
}

}  // namespace Rivoze::Source::Match3
