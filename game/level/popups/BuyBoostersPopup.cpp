#include "game/level/popups/BuyBoostersPopup.h"

#include <array>

#include "game/sound/Sfx.h"

namespace Rivoze::Source {

void BuyBoostersPopup::SetBooster(Match3::BoosterType type, std::function<void()> onPurchaseSuccess) {
    // In the order of the types.
    static constexpr std::array<Offer, 4> offers{{
        {"dart_booster_name", "dart_booster_description", "emoji/1f3af", 2000},
        {"squirt_gun_booster_name", "squirt_gun_booster_description", "emoji/1f52b", 4000},
        {"mallet_booster_name", "mallet_booster_description", "emoji/1f528", 4000},
        {"tornado_booster_name", "tornado_booster_description", "emoji/1f32a-fe0f", 2000},
    }};
    Show(offers[static_cast<std::size_t>(type)], "BoosterPurchased",
         [onPurchaseSuccess = std::move(onPurchaseSuccess)](int) {
             onPurchaseSuccess();
             Game::PlaySFX("sfx_ui_btn_purchase_success");
         });
}

}  // namespace Rivoze::Source
