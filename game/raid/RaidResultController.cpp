#include "game/raid/RaidResultController.h"
#include "game/utils/NumberLocalizationExtensions.h"

namespace Game {

using Rivoze::Global::Scripts::Utils::NumberLocalizationExtensions;

void RaidResultController::ShowResults(const RaidGameData& game, Engine::Name prize) {
    prizeTitleText->SetText("raid_result_title", game.victim.name);
    prizeImage->SetSprite(prize);
    prizeCurrencyText->SetText(NumberLocalizationExtensions::LocalizeIntegralNoDecimals(game.Reward()));
}

}  // namespace Game
