#include "game/level/popups/BuyPreLevelPowerupPopup.h"

#include "game/level/popups/PreLevelPowerup.h"
#include "localization/Localizer.h"

namespace Rivoze::Source {

void BuyPreLevelPowerupPopup::SetPreLevelPowerupInfo(PreLevelPowerup& toggle) {
    const Offer offer = [&]() -> Offer {
        switch (toggle.GetPreLevelPowerUpType()) {
            case Game::PreLevelPowerUpType::ColorBomb:
                return {"color_orb", "pre_level_message", "pieces/ColorOrb", 2000};
            case Game::PreLevelPowerUpType::Bomb: return {"tnt", "pre_level_message", "pieces/TNT", 1500};
            default: return {"firework", "pre_level_message", "pieces/HorizontalFirework", 1200};
        }
    }();
    Show(offer, "PreLevelPowerupPurchased", [toggle = Engine::Handle<PreLevelPowerup>(toggle)](int cost) {
        if (toggle) toggle->OnPurchaseSuccess(cost);
    });
    descriptionText->SetTokens(Vuderaz::Localization::Localizer::Localize(offer.nameKey).text);
}

}  // namespace Rivoze::Source
