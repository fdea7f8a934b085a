#include "game/park/StarMeter.h"

#include "game/park/trail/StarTrail.h"

namespace Game {

void StarMeter::WhenCreated() {
    GlobalManager::Instance().playerData.stars.Subscribe(Engine::Handle<StarMeter>(this), [this](int now) {
        // Those that were lost are missed at once. New ones are still to be seen coming.
        if (now < shown) FillUp();
    });
}

void StarMeter::WhenEnabled() {
    // Stars don't land where no meter can be seen.
    shown = GlobalManager::Instance().playerData.stars.Get();
    bar->SetAtOnce(StarTrail::WayToNext().Share());
}

void StarMeter::FillUp() {
    const int stars = GlobalManager::Instance().playerData.stars.Get();
    const bool hasLost = stars < std::exchange(shown, stars);
    const float progress = StarTrail::WayToNext().Share();
    if (hasLost) return bar->SetAtOnce(progress);
    // Behind a milestone lies the way to the next one.
    const bool isAtMilestone = progress < bar->Get<Engine::Slider>()->Value();
    bar->FillTo(isAtMilestone ? 1 : progress, [this, progress] { bar->SetAtOnce(progress); });
}

}  // namespace Game
