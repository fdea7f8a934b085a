#include "game/arcade/ArcadeComponents.h"

#include "game/arcade/ArcadeAward.h"
#include "game/arcade/ArcadeButtonController.h"
#include "game/arcade/ArcadePrizesPopup.h"
#include "game/arcade/ArcadeUIController.h"
#include "game/arcade/ArcadeUnlock.h"
#include "game/arcade/OutOfTokensPopupController.h"
#include "game/arcade/WhileArcadeIsOpen.h"

namespace Game {

void RegisterArcadeComponents(Engine::ComponentTypes& types) {
    types.AddAll<CoinController, CoinSpawnController, CoinPusherController, CoinSideStopperController,
                 CollisionController, ArcadeWindow, UIPrizeItem, ArcadeUIController, ArcadePrizesPopup>();
    types.AddAll<ArcadeAward, ArcadeButtonController, ArcadeUnlock, ArcadeUnlockPost,
                 OutOfTokensPopupController, WhileArcadeIsOpen>();
}

}  // namespace Game
