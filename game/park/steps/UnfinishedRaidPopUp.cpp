#include "game/park/steps/UnfinishedRaidPopUp.h"

#include "game/park/gains/Gains.h"
#include "game/state/GlobalManager.h"
#include "game/utils/NumberLocalizationExtensions.h"
#include "protocol/reward.pb.h"

namespace Game {

using Rivoze::Global::Scripts::Utils::NumberLocalizationExtensions;

void UnfinishedRaidPopUp::WhenCreated() {
    Popup::WhenCreated();
    valueLabel->SetText(NumberLocalizationExtensions::LocalizeIntegralNoDecimals(
        GlobalManager::Instance().playerData.coinDelta.Get()));
    onClose.AddListener([this] { Gains::Collect(protos::AWARD_COINS, valueLabel->Object().Position()); });
}

}  // namespace Game
