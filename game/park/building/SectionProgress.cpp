#include "game/park/building/SectionProgress.h"

#include <algorithm>

#include "engine/core/Format.h"
#include "engine/ui/Slider.h"
#include "engine/ui/motion/Motion.h"
#include "game/park/Park.h"
#include "game/park/building/ParkNames.h"

namespace Game {

namespace {

std::string Text() {
    return Engine::Format("{0} / {1}", Park::Instance().Stages(), Park::Instance().Section().Stages());
}

}  // namespace

void SectionProgress::WhenCreated() {
    const Rules::SectionInfo& section = Park::Instance().Section();
    parkName->SetText(ParkNames::Section(section));
    // Where nothing is left to build there is nothing to count.
    const int stages = section.Stages();
    progress->Object().SetActive(stages > 0);
    progress->Get<Engine::Slider>()->SetRange(0, static_cast<float>(std::max(1, stages)));
    progress->SetAtOnce(static_cast<float>(Park::Instance().Stages()));
    progressText->SetText(Text());
}

void SectionProgress::Refresh() {
    progress->FillTo(static_cast<float>(Park::Instance().Stages()));
    progressText->SetText(Text());
    Engine::Motion::Squash(progressText->Object());
}

}  // namespace Game
