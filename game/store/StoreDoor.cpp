#include "game/store/StoreDoor.h"

#include "game/scenes/BaseScene.h"
#include "game/state/AllBuilt.h"
#include "game/ui/GenericPopupWithText.h"
#include "localization/Localizer.h"

namespace Game {

void StoreDoor::Open() {
    using Vuderaz::Localization::Localizer;
    if (BaseScene::CurrentScene->OpenPopup("store/Store")) return;
    GenericPopupWithText::Tell(Localizer::Localize("shop_closed_title"),
                               Localizer::Localize("shop_closed_message"), {{Localizer::Localize("ok"), {}}});
}

void StoreDoor::WhenEnabled() {
    constexpr int firstLevel = 5;
    const GlobalManager& game = GlobalManager::Instance();
    if (game.playerData.matchLevel.Get() < firstLevel || (isForCoins && HasBuiltAll()))
        Object().SetActive(false);
}

}  // namespace Game
