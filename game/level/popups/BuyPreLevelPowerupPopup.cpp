#include "game/level/popups/BuyPreLevelPowerupPopup.h"

#include "game/level/popups/PreLevelPowerup.h"
#include "localization/Localizer.h"
#include "protocol/reward.pb.h"

namespace Rivoze::Source {

void BuyPreLevelPowerupPopup::SetPreLevelPowerupInfo(PreLevelPowerup& toggle) {
    const Offer offer = [&]() -> Offer {
        switch (toggle.GetPreLevelPowerUpType()) {
            case Game::PreLevelPowerUpType::ColorOrb:
                return {"color_orb", "pieces/ColorOrb", protos::AWARD_PRE_LEVEL_COLOR_BOMBS};
            case Game::PreLevelPowerUpType::TNT: return {"tnt", "pieces/TNT", protos::AWARD_PRE_LEVEL_BOMBS};
            default: return {"firework", "pieces/HorizontalFirework", protos::AWARD_PRE_LEVEL_ROCKETS};
        }
    }();
    Show(offer, [toggle = Engine::Handle<PreLevelPowerup>(toggle)] {
        if (toggle) toggle->ShowBought();
    });
    descriptionText->SetText("pre_level_message",
                             Vuderaz::Localization::Localizer::Localize(offer.nameKey).text);
}

}  // namespace Rivoze::Source
