#include "game/raid/RaidComponents.h"

#include "game/raid/RaidAward.h"
#include "game/raid/RaidMinigameController.h"
#include "game/raid/RaidResultController.h"

namespace Game {

void RegisterRaidComponents(Engine::ComponentTypes& types) {
    types.AddAll<RaidAward, RaidMinigameController, RaidPrizeButtonController, RaidPointsRowController,
                 RaidResultController>();
}

}  // namespace Game
