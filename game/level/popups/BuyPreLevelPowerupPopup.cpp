/*
 * Turns the powerup kind into the goods that PurchasePopup shows and sells.
 */
#include "game/level/popups/BuyPreLevelPowerupPopup.h"

#include "localization/Localizer.h"
#include "rules/Goods.h"

namespace Rivoze::Source::Match3 {

void BuyPreLevelPowerupPopup::SetPreLevelPowerupInfo(Game::PreLevelPowerUpType kind) {
    const protos::AwardType goods = Rules::AwardOf(static_cast<protos::PreLevelPowerUpType>(kind));
    Show(goods);
    // The goods' name is localized first, then handed to the message as its argument.
    descriptionText->SetText("pre_level_message",
                             Vuderaz::Localization::Localizer::Localize(Rules::KindOf(goods).nameKey).text);
}

}  // namespace Rivoze::Source::Match3
