#include "game/park/trail/MilestonePopup.h"

#include "game/park/trail/StarTrail.h"
#include "game/sound/Sfx.h"
#include "game/utils/NumberLocalizationExtensions.h"

namespace Game {

using Rivoze::Global::Scripts::Utils::NumberLocalizationExtensions;

void MilestonePopup::WhenCreated() {
    Popup::WhenCreated();
    PlaySFX("sfx_mot_starcoaster_start");
    const Rules::Progression* milestone = StarTrail::Instance().WaitingMilestone();
    if (!milestone) return;
    stars->SetText(std::to_string(milestone->stars));
    picture->SetSprite(StarTrail::PictureOf(milestone->reward));
    const Rules::StarProgressionTrail trail = GlobalManager::Instance().StarTrail();
    const Rules::Card* card = trail.GetStarProgressionTrailCard(milestone->reward);
    amount->Object().SetActive(!card);
    name->Object().SetActive(card);
    description->Object().SetActive(card);
    if (!card)
        return amount->SetText("+" +
                               NumberLocalizationExtensions::LocalizeIntegralNoDecimals(milestone->amount));
    name->SetText(card->nameLocalizationKey);
    description->SetText(card->descriptionLocalizationKey);
}

}  // namespace Game
