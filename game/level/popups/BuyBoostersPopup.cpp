#include "game/level/popups/BuyBoostersPopup.h"

#include <array>

#include "game/sound/Sfx.h"

namespace Rivoze::Source {

void BuyBoostersPopup::SetBooster(Match3::BoosterType type, std::function<void()> onPurchaseSuccess) {
    struct Booster {
        Offer offer;
        const char* descriptionKey;
    };
    // In the order of the types.
    static constexpr std::array<Booster, 4> boosters{{
        {{"dart_booster_name", "emoji/1f3af", 2000}, "dart_booster_description"},
        {{"squirt_gun_booster_name", "emoji/1f52b", 4000}, "squirt_gun_booster_description"},
        {{"mallet_booster_name", "emoji/1f528", 4000}, "mallet_booster_description"},
        {{"tornado_booster_name", "emoji/1f32a-fe0f", 2000}, "tornado_booster_description"},
    }};
    const auto& [offer, descriptionKey] = boosters[static_cast<std::size_t>(type)];
    Show(offer, "BoosterPurchased", [onPurchaseSuccess = std::move(onPurchaseSuccess)](int) {
        onPurchaseSuccess();
        Game::PlaySFX("sfx_ui_btn_purchase_success");
    });
    descriptionText->SetText(descriptionKey);
}

}  // namespace Rivoze::Source
