#include "game/level/popups/BuyPreLevelPowerupPopup.h"

#include "game/level/popups/PreLevelPowerup.h"
#include "localization/Localizer.h"

namespace Rivoze::Source {

void BuyPreLevelPowerupPopup::SetPreLevelPowerupInfo(PreLevelPowerup& toggle) {
    const Offer offer = [&]() -> Offer {
        switch (toggle.GetPreLevelPowerUpType()) {
            case Game::PreLevelPowerUpType::ColorBomb: return {"color_orb", "pieces/ColorOrb", 2000};
            case Game::PreLevelPowerUpType::Bomb: return {"tnt", "pieces/TNT", 1500};
            default: return {"firework", "pieces/HorizontalFirework", 1200};
        }
    }();
    Show(offer, "PreLevelPowerupPurchased", [toggle = Engine::Handle<PreLevelPowerup>(toggle)](int cost) {
        if (toggle) toggle->OnPurchaseSuccess(cost);
    });
    descriptionText->SetText("pre_level_message",
                             Vuderaz::Localization::Localizer::Localize(offer.nameKey).text);
}

}  // namespace Rivoze::Source
