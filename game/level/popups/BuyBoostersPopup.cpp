#include "game/level/popups/BuyBoostersPopup.h"

#include "game/level/boosters/BoosterInfo.h"

namespace Rivoze::Source {

void BuyBoostersPopup::SetBooster(Match3::BoosterType type, std::function<void()> showBought) {
    const Match3::BoosterInfo& info = Match3::BoosterInfo::Of(type);
    Show(info.award, std::move(showBought));
    descriptionText->SetText(info.descriptionKey);
}

}  // namespace Rivoze::Source
