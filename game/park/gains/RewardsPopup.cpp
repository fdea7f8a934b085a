#include "game/park/gains/RewardsPopup.h"

#include "game/park/gains/Gains.h"
#include "game/scenes/BaseScene.h"

namespace Game {

RewardsPopup* RewardsPopup::ShowRewards(const std::vector<Gain>& prizes, Engine::Name chest) {
    return BaseScene::CurrentScene->OpenPopup<RewardsPopup>("park/Rewards", [&](RewardsPopup& dialog) {
        dialog.chest->SetSprite(chest);
        dialog.Start(dialog.LayOut(prizes));
    });
}

void RewardsPopup::WhenCreated() {
    Popup::WhenCreated();
    onClose.AddListener([this] { LetFly(); });
}

Engine::Routine RewardsPopup::LayOut(std::vector<Gain> given) {
    co_await Engine::Seconds(0.4);
    for (const Gain& gain : given) {
        prizes.push_back(&chestPrize.Make(prizesGrid.Get()));
        prizes.back()->SetupReward(gain.kind, gain.amount);
        co_await Engine::Seconds(0.2);
    }
}

void RewardsPopup::LetFly() {
    for (const RewardCard* prize : prizes) Gains::Collect(prize->Kind(), prize->Object().Position());
}

}  // namespace Game
