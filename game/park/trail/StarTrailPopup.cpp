#include "game/park/trail/StarTrailPopup.h"

#include <algorithm>

#include "engine/core/Format.h"
#include "engine/scene/Templates.h"
#include "game/park/trail/StarTrail.h"

namespace Game {

using Vuderaz::Localization::LocalizedText;

void StarTrailPopup::WhenCreated() {
    Popup::WhenCreated();
    ShowNext();
    const auto [unlocked, locked] = GlobalManager::Instance().StarTrail().GetStarProgressionTrailStateCards();
    for (const auto& list : {unlocked, locked}) {
        for (const Rules::Card* card : list) {
            if (StarTrail::IsShown(card->id)) AddCard(*card);
        }
    }
}

void StarTrailPopup::ShowNext() {
    const Rules::Progression* milestone =
        StarTrail::NextMilestone(GlobalManager::Instance().playerData.maxStars.Get());
    next->SetActive(milestone);
    if (!milestone) return;
    nextPicture->SetSprite(StarTrail::PictureOf(milestone->reward));
    const StarTrail::Way way = StarTrail::WayToNext();
    progress->SetAtOnce(way.Share());
    progressText->SetText(Engine::Format("{0} / {1}", way.done, way.length));
}

void StarTrailPopup::AddCard(const Rules::Card& card) {
    const int stars = GlobalManager::Instance().playerData.maxStars.Get();
    const auto ahead = std::ranges::upper_bound(card.upgrades, stars, {}, &Rules::CardUpgrade::stars);
    const bool isReached = ahead != card.upgrades.begin(), isComplete = ahead == card.upgrades.end();
    Engine::SceneObject& row = Engine::Templates::Current().Make("park/TrailCard", cards.Get());
    row.Find("Icon")->Get<Engine::Image>()->SetSprite(StarTrail::PictureOf(card.id));
    row.Find("Name")->Get<LocalizedText>()->SetText(card.nameLocalizationKey);
    row.Find("Description")->Get<LocalizedText>()->SetText(card.descriptionLocalizationKey);
    row.Find("Progress/Level")->SetActive(isReached);
    row.Find("Progress/Next")->SetActive(!isComplete);
    if (isReached)
        row.Find("Progress/Level")->Get<LocalizedText>()->SetText("level_number", std::prev(ahead)->level);
    if (!isComplete)
        row.Find("Progress/Next/Stars")->Get<Engine::Label>()->SetText(std::to_string(ahead->stars));
}

}  // namespace Game
