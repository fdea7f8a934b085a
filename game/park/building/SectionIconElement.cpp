#include "game/park/building/SectionIconElement.h"

#include "engine/core/Format.h"
#include "engine/draw/Sprites.h"
#include "engine/ui/Slider.h"
#include "engine/ui/motion/Motion.h"
#include "game/park/building/ParkNames.h"
#include "game/sound/Sfx.h"
#include "game/ui/GenericToast.h"
#include "localization/Localizer.h"

namespace Game {

void SectionIconElement::SetupWithSectionData(const Rules::SectionInfo& section) {
    const Engine::Name landmark("Map/" + section.name);
    const bool isDrawn = Engine::Sprites::Current().Contains(landmark);
    picture->Object().SetActive(isDrawn);
    if (isDrawn) picture->SetSprite(landmark);
    name->SetText(ParkNames::Section(section));
    allStages = section.Stages();
}

void SectionIconElement::SetState(SectionIconState newState, int stages) {
    using enum SectionIconState;
    state = newState;
    tick->SetActive(state == Done);
    lock->SetActive(state == Locked);
    constexpr Engine::Color dark{0.45f, 0.5f, 0.68f};
    picture->SetColor(state == Locked ? dark : Engine::Color());
    if (!progress) return;
    // Where nothing can be built there is nothing to count.
    const bool canBuild = state == Current && allStages > 0;
    progress->Object().SetActive(canBuild);
    buildButton->Object().SetActive(canBuild);
    comingSoon->SetActive(state == Current && allStages == 0);
    progress->Get<Engine::Slider>()->SetRange(0, static_cast<float>(std::max(1, allStages)));
    progress->SetAtOnce(static_cast<float>(stages));
    progressText->SetText(Engine::Format("{0} / {1}", stages, allStages));
}

void SectionIconElement::Celebrate(SectionIconState newState, int stages) {
    SetState(newState, stages);
    PlaySFX(newState == SectionIconState::Done ? "sfx_celebration_completed_map"
                                               : "sfx_celebration_completed_map_unlock");
    if (newState == SectionIconState::Current) Engine::Motion::Appear(Object());
}

void SectionIconElement::OnClicked() {
    // The whole card is as good as its button.
    if (buildButton && buildButton->IsInPlay()) return buildButton->Press();
    if (state != SectionIconState::Locked) return;
    PlaySFX("sfx_ui_btn_generic_error");
    GenericToast::Show(Vuderaz::Localization::Localizer::Localize("complete_previous_unlock"));
}

}  // namespace Game
