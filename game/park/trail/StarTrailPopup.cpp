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
    for (const Rules::Card& card : GlobalManager::Instance().rules.starProgression.cards) {
        if (StarTrail::IsShown(card.id)) AddCard(card);
    }
}

void StarTrailPopup::ShowNext() {
    const GlobalManager& game = GlobalManager::Instance();
    const int stars = game.playerData.maxStars.Get();
    const std::vector<Rules::Progression>& milestones = game.rules.starProgression.progression;
    const auto isAhead = [stars](const Rules::Progression& milestone) {
        return milestone.stars > stars && StarTrail::IsShown(milestone.reward);
    };
    const auto ahead = std::ranges::find_if(milestones, isAhead);
    next->SetActive(ahead != milestones.end());
    if (ahead == milestones.end()) return;
    nextPicture->SetSprite(StarTrail::PictureOf(ahead->reward));
    progress->SetAtOnce(static_cast<float>(stars) / static_cast<float>(ahead->stars));
    progressText->SetText(Engine::Format("{0} / {1}", stars, ahead->stars));
}

void StarTrailPopup::AddCard(const Rules::Card& card) {
    const Rules::StarProgressionTrail trail = GlobalManager::Instance().StarTrail();
    const Rules::CardUpgrade* reached = trail.GetCurrentUpgradeFromCard(card.id);
    Engine::SceneObject& row = Engine::Templates::Current().Make("park/TrailCard", cards.Get());
    row.Find("Icon")->Get<Engine::Image>()->SetSprite(StarTrail::PictureOf(card.id));
    row.Find("Name")->Get<LocalizedText>()->SetText(card.nameLocalizationKey);
    row.Find("Description")->Get<LocalizedText>()->SetText(card.descriptionLocalizationKey);
    row.Find("Level")->SetActive(reached);
    row.Find("Locked")->SetActive(!reached);
    if (reached) {
        row.Find("Level")->Get<LocalizedText>()->SetText("level_number", reached->level);
    } else {
        row.Find("Locked/Stars")->Get<Engine::Label>()->SetText(std::to_string(card.upgrades.front().stars));
    }
}

}  // namespace Game
