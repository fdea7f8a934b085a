#include "game/park/bins/RaidInventoryTargetController.h"

#include "game/server/RaidState.h"
#include "game/utils/BigNumberFormatter.h"
#include "localization/Localization.h"

namespace Game {

using Rivoze::Global::Scripts::Utils::BigNumberFormatter;

void RaidInventoryTargetController::WhenCreated() {
    Vuderaz::Localization::Localization::Instance().languageChanged.Subscribe(
        Engine::Handle<RaidInventoryTargetController>(this), [this] { WhenEnabled(); });
}

void RaidInventoryTargetController::WhenEnabled() {
    if (room) room->SetActive(true);
    const RaidTarget target = RaidState::Instance().CurrentTarget();
    targetUserImage->Show(target.picture);
    currencyLabel->SetText(
        BigNumberFormatter::HumanizeOneDecimal(static_cast<float>(target.maxReward), true));
}

}  // namespace Game
