#include "game/raid/RaidComponents.h"

#include "game/raid/RaidMinigameController.h"
#include "game/raid/RaidResultController.h"

namespace Game {

void RegisterRaidComponents(Engine::ComponentTypes& types) {
    types.AddAll<RaidMinigameController, RaidPrizeButtonController, RaidPointsRowController,
                 RaidResultController>();
}

}  // namespace Game
