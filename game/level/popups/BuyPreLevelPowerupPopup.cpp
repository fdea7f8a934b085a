#include "game/level/popups/BuyPreLevelPowerupPopup.h"

#include "game/level/popups/PreLevelPowerup.h"
#include "localization/Localizer.h"
#include "rules/Goods.h"

namespace Rivoze::Source::Match3 {

void BuyPreLevelPowerupPopup::SetPreLevelPowerupInfo(PreLevelPowerup& toggle) {
    const protos::AwardType goods =
        Rules::AwardOf(static_cast<protos::PreLevelPowerUpType>(toggle.GetPreLevelPowerUpType()));
    Show(goods, [toggle = Engine::Handle<PreLevelPowerup>(toggle)] {
        if (toggle) toggle->ShowBought();
    });
    descriptionText->SetText("pre_level_message",
                             Vuderaz::Localization::Localizer::Localize(Rules::KindOf(goods).nameKey).text);
}

}  // namespace Rivoze::Source::Match3
