#include "game/arcade/ArcadeComponents.h"

#include "game/arcade/ArcadePrizesPopup.h"
#include "game/arcade/ArcadeUIController.h"

namespace Game {

void RegisterArcadeComponents(Engine::ComponentTypes& types) {
    types.AddAll<CoinController, CoinSpawnController, CoinPusherController, CoinSideStopperController,
                 CollisionController, ArcadeWindow, UIPrizeItem, ArcadeUIController, ArcadePrizesPopup>();
}

}  // namespace Game
