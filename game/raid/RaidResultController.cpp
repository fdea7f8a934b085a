/*
 * Fills the popup's title with the rival's name, its image with the prize and its label with the
 * raid's reward.
 */
#include "game/raid/RaidResultController.h"
#include "game/ui/NumberText.h"

namespace Game {

void RaidResultController::ShowResults(const RaidGameData& game, Engine::Name prize) {
    prizeTitleText->SetText("raid_result_title", game.rival.name);
    prizeImage->SetSprite(prize);
    prizeCurrencyText->SetText(NumberText(game.Reward()));
}

}  // namespace Game
