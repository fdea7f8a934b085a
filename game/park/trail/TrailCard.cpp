#include "game/park/trail/TrailCard.h"

#include <algorithm>

#include "game/park/trail/StarTrail.h"
#include "game/ui/NumberText.h"

namespace Game {

void TrailCard::Show(const Rules::Card& card) {
    const int own = GlobalManager::Instance().playerData.maxStars.Get();
    const auto ahead = std::ranges::upper_bound(card.upgrades, own, {}, &Rules::CardUpgrade::stars);
    const bool isReached = ahead != card.upgrades.begin(), isComplete = ahead == card.upgrades.end();
    icon->SetSprite(StarTrail::PictureOf(card.id));
    name->SetText(card.nameLocalizationKey);
    description->SetText(card.descriptionLocalizationKey);
    level->Object().SetActive(isReached);
    next->SetActive(!isComplete);
    if (isReached) level->SetText("level_number", std::prev(ahead)->level);
    if (!isComplete) stars->SetText(NumberText(ahead->stars));
}

}  // namespace Game
