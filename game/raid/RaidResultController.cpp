#include "game/raid/RaidResultController.h"

#include "engine/core/Format.h"
#include "engine/text/TextStyles.h"

namespace Game {

void RaidResultController::ShowResults(const RaidGameData& game, Engine::Name prize) {
    prizeTitleText->SetText("raid_result_title", game.victim.name);
    prizeImage->SetSprite(prize);
    prizeCurrencyText->SetText(
        Engine::FormatFor(Engine::TextStyles::Current().language, "{0:N0}", game.Reward()));
}

}  // namespace Game
