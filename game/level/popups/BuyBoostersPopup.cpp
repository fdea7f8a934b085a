#include "game/level/popups/BuyBoostersPopup.h"

#include "game/level/boosters/BoosterInfo.h"
#include "game/sound/Sfx.h"

namespace Rivoze::Source {

void BuyBoostersPopup::SetBooster(Match3::BoosterType type, std::function<void()> onPurchaseSuccess) {
    const Match3::BoosterInfo& info = Match3::BoosterInfo::Of(type);
    Show({info.nameKey, info.sprite, info.price}, "BoosterPurchased",
         [onPurchaseSuccess = std::move(onPurchaseSuccess)](int) {
             onPurchaseSuccess();
             Game::PlaySFX("sfx_ui_btn_purchase_success");
         });
    descriptionText->SetText(info.descriptionKey);
}

}  // namespace Rivoze::Source
