#include "game/park/steps/UnfinishedRaidPopUp.h"

#include "game/park/gains/Gains.h"
#include "game/state/GlobalManager.h"
#include "game/ui/NumberText.h"
#include "protocol/reward.pb.h"

namespace Game {

void UnfinishedRaidPopUp::WhenCreated() {
    Popup::WhenCreated();
    valueLabel->SetText(NumberText(GlobalManager::Instance().playerData.coinDelta.Get()));
    onClose.AddListener([this] { Gains::Collect(protos::AWARD_COINS, valueLabel->Object().Position()); });
}

}  // namespace Game
