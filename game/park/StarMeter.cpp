#include "game/park/StarMeter.h"

#include "game/state/GlobalManager.h"

namespace Game {

float StarMeter::Progress() {
    const GlobalManager& game = GlobalManager::Instance();
    const int percent = game.StarTrail().GetNextMilestonePercentageCompletion(game.playerData.stars.Get());
    return static_cast<float>(percent) / 100;
}

void StarMeter::WhenCreated() {
    bar->SetAtOnce(Progress());
    Stored<int>& stars = GlobalManager::Instance().playerData.stars;
    shown = stars.Get();
    stars.Subscribe(Engine::Handle<StarMeter>(this), [this](int now) {
        // Those that were lost are missed at once. New ones are still to be seen coming.
        if (now < shown) FillUp();
    });
}

void StarMeter::FillUp() {
    const int stars = GlobalManager::Instance().playerData.stars.Get();
    const bool hasLost = stars < std::exchange(shown, stars);
    const float progress = Progress();
    if (hasLost) return bar->SetAtOnce(progress);
    // Behind a milestone lies the way to the next one.
    const bool isAtMilestone = progress < bar->Get<Engine::Slider>()->Value();
    bar->FillTo(isAtMilestone ? 1 : progress, [this, progress] { bar->SetAtOnce(progress); });
}

}  // namespace Game
