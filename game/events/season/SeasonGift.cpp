#include "game/events/season/SeasonGift.h"

#include "game/events/PrizeBalloon.h"
#include "game/park/gains/RewardsPopup.h"
#include "game/scenes/BaseScene.h"
#include "game/sound/Sfx.h"
#include "game/ui/GenericToast.h"
#include "game/ui/LoadingWheel.h"
#include "localization/Localizer.h"

namespace Game {

using Vuderaz::Localization::Localizer;
using Lane = SeasonPass::Lane;
using Gift = SeasonPass::Gift;

void SeasonGift::Setup(int newMilestone, Lane newLane) {
    milestone = newMilestone;
    lane = newLane;
    Get<RewardCard>()->SetupReward(SeasonPass::Instance().PrizeOf(milestone, lane));
}

void SeasonGift::Show(bool isReached) {
    const Gift state = SeasonPass::Instance().StateOf(milestone, lane);
    const bool isWaiting = state == Gift::Waiting && isReached;
    lock->SetActive(state != Gift::Collected && !isWaiting);
    tick->SetActive(state == Gift::Collected);
    light->SetActive(isWaiting);
    collectButton->SetActive(isWaiting);
}

void SeasonGift::Collect() { Start(Fetch()); }

Engine::Routine SeasonGift::Fetch() {
    SeasonPass& pass = SeasonPass::Instance();
    const auto collecting = pass.Collect(milestone, lane);
    Show(true);
    LoadingWheel::ShowDuring(collecting);
    const auto prize = co_await collecting;
    if (!prize) {
        GenericToast::TellFailure();
        co_return Show(true);
    }
    PlaySFX("sfx_ui_btn_collect_money");
    if (prize->has_chest_data()) {
        const Engine::Handle<Popup> chest(RewardsPopup::ShowChestReward(prize->chest_data()));
        co_await Popup::UntilClosed(chest);
    }
    if (pass.IsComplete()) BaseScene::CurrentScene->OpenDialog("events/SeasonComplete");
}

void SeasonGift::Explain() {
    const SeasonPass& pass = SeasonPass::Instance();
    const protos::PlayerAward& prize = pass.PrizeOf(milestone, lane);
    if (prize.has_chest_data()) PrizeBalloon::Show(prize.chest_data(), Object());
    if (!lock->IsActiveSelf()) return;
    const bool isReached = milestone < pass.PlaceOf(pass.Points()).reached;
    GenericToast::Show(Localizer::Localize(lane == Lane::Free ? "battle_pass_free_lane_toast"
                                           : isReached        ? "battle_pass_premium_lane_toast_1"
                                                              : "battle_pass_premium_lane_toast_2"));
}

}  // namespace Game
