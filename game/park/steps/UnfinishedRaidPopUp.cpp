#include "game/park/steps/UnfinishedRaidPopUp.h"

#include "engine/core/Format.h"
#include "engine/text/TextStyles.h"
#include "game/park/gains/Gains.h"
#include "game/state/GlobalManager.h"
#include "protocol/reward.pb.h"

namespace Game {

void UnfinishedRaidPopUp::WhenCreated() {
    Popup::WhenCreated();
    valueLabel->SetText(Engine::FormatFor(Engine::TextStyles::Current().language, "{0:N0}",
                                          GlobalManager::Instance().playerData.coinDelta.Get()));
    onClose.AddListener([this] { Gains::Collect(protos::AWARD_COINS, valueLabel->Object().Position()); });
}

}  // namespace Game
