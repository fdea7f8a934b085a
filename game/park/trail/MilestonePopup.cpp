#include "game/park/trail/MilestonePopup.h"

#include "game/park/trail/StarTrail.h"
#include "game/sound/Sfx.h"
#include "game/state/AnalyticsHandler.h"
#include "game/ui/NumberText.h"
#include "rules/Introduction.h"

namespace Game {

namespace {

// Analytics follow new players to their first one.
void Report(const char* step) {
    if (Rules::IsIntroduction(GlobalManager::Instance().playerData.matchLevel.Get()))
        Rivoze::Source::AnalyticsHandler::Instance().SendFTUEAnalytic(step);
}

}  // namespace

void MilestonePopup::WhenCreated() {
    Popup::WhenCreated();
    Report("StarCoasterMilestone1Appears");
    onClose.AddListener([] { Report("StarCoasterMilestone1Complete"); });
    PlaySFX("sfx_mot_starcoaster_start");
    const Rules::Progression* milestone = StarTrail::Instance().WaitingMilestone();
    if (!milestone) return;
    stars->SetText(NumberText(milestone->stars));
    picture->SetSprite(StarTrail::PictureOf(milestone->reward));
    const Rules::Card* card =
        GlobalManager::Instance().StarTrail().GetStarProgressionTrailCard(milestone->reward);
    amount->Object().SetActive(!card);
    for (Engine::SceneObject* part : {&name->Object(), &description->Object(), raise.Get()})
        part->SetActive(card);
    card ? ShowCard(*card) : amount->SetText("+" + NumberText(milestone->amount));
    ShowNext(StarTrail::NextMilestone(milestone->stars));
}

void MilestonePopup::ShowCard(const Rules::Card& card) {
    name->SetText(card.nameLocalizationKey);
    description->SetText(card.descriptionLocalizationKey);
    // Others may be reached already, and wait.
    const int reached = StarTrail::Instance().WaitingMilestone()->stars;
    const Rules::StarProgressionTrail trail(GlobalManager::Instance().rules.starProgression, reached);
    const auto [last, current] = trail.GetLastAndCurrentUpgradeFromCard(card.id);
    raise->SetActive(last);
    if (!last) return;
    // Where there are several, the last is what a success brings.
    before->SetText(NumberText(last->amount.back()));
    after->SetText(NumberText(current->amount.back()));
}

void MilestonePopup::ShowNext(const Rules::Progression* milestone) {
    next->SetActive(milestone);
    if (!milestone) return;
    nextStars->SetText(NumberText(milestone->stars));
    nextPicture->SetSprite(StarTrail::PictureOf(milestone->reward));
}

}  // namespace Game
