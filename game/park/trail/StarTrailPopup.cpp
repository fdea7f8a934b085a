#include "game/park/trail/StarTrailPopup.h"

#include "game/park/trail/StarTrail.h"
#include "game/ui/NumberText.h"

namespace Game {

void StarTrailPopup::WhenCreated() {
    Popup::WhenCreated();
    ShowNext();
    const auto [unlocked, locked] = GlobalManager::Instance().StarTrail().GetStarProgressionTrailStateCards();
    for (const auto& list : {unlocked, locked}) {
        for (const Rules::Card* one : list) {
            if (StarTrail::IsShown(one->id)) card.Make(cards.Get()).Show(*one);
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
    progressText->SetText(NumberText(way.done) + " / " + NumberText(way.length));
}

}  // namespace Game
