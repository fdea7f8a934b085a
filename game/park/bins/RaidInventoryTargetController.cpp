#include "game/park/bins/RaidInventoryTargetController.h"

#include "game/server/RaidState.h"
#include "game/state/ProfilePictures.h"
#include "game/utils/BigNumberFormatter.h"

namespace Game {

using Rivoze::Global::Scripts::Utils::BigNumberFormatter;

void RaidInventoryTargetController::WhenEnabled() {
    const RaidTarget target = RaidState::Instance().CurrentTarget();
    targetUserImage->SetSprite(ProfilePictures::GetProfileImage(target.picture));
    currencyLabel->SetText(
        BigNumberFormatter::HumanizeOneDecimal(static_cast<float>(target.maxReward), true));
}

}  // namespace Game
