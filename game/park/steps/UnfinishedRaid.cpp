#include "game/park/steps/UnfinishedRaid.h"

#include "game/park/building/RewardsPopup.h"
#include "game/server/RaidState.h"
#include "protocol/reward.pb.h"

namespace Game {

bool UnfinishedRaid::IsDue() const { return RaidState::Instance().IsLastRaidUnfinished(); }

Engine::Routine UnfinishedRaid::Show() {
    if (const int coins = GlobalManager::Instance().playerData.coinDelta.Get(); coins > 0) {
        const Engine::Handle<RewardsPopup> dialog =
            RewardsPopup::ShowRewards({{protos::AWARD_COINS, coins}}, "things/money-bag");
        while (dialog && dialog->IsOpen()) co_await Engine::NextFrame();
    }
    RaidState::Instance().ForgetUnfinishedRaid();
}

}  // namespace Game
