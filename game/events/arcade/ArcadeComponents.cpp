#include "game/events/arcade/ArcadeComponents.h"

#include "game/events/arcade/ArcadeAward.h"
#include "game/events/arcade/ArcadeButtonController.h"
#include "game/events/arcade/ArcadePrizesPopup.h"
#include "game/events/arcade/ArcadeUIController.h"
#include "game/events/arcade/ArcadeUnlock.h"
#include "game/events/arcade/OutOfTokensPopupController.h"
#include "game/events/arcade/WhileArcadeIsOpen.h"

namespace Game {

void RegisterArcadeComponents(Engine::ComponentTypes& types) {
    types.AddAll<CoinController, CoinSpawnController, CoinPusherController, CoinSideStopperController,
                 CollisionController, ArcadeWindow, UIPrizeItem, ArcadeUIController, ArcadePrizesPopup>();
    types.AddAll<ArcadeAward, ArcadeButtonController, ArcadeUnlock, ArcadeUnlockPost,
                 OutOfTokensPopupController, WhileArcadeIsOpen>();
}

}  // namespace Game
