/*
 * Takes a button's press to the shop, or to a message when the shop can't open, and hides the
 * button from players who have no use for it.
 */
#include "game/store/StoreDoor.h"

#include <algorithm>

#include "game/scenes/BaseScene.h"
#include "game/server/ServerWrapper.h"
#include "game/state/AllBuilt.h"
#include "game/store/MainStoreController.h"
#include "game/ui/GenericPopupWithText.h"
#include "localization/Localizer.h"

namespace Game {

namespace {

bool IsOpenShop(const Popup* dialog) {
    // A shop that is just closing doesn't count, so a press at that moment opens a new one.
    return dynamic_cast<const MainStoreController*>(dialog) && !dialog->IsClosing();
}

}  // namespace

void StoreDoor::Open() {
    using Vuderaz::Localization::Localizer;
    // A dialog above it leads back there.
    if (std::ranges::any_of(BaseScene::CurrentScene->Popups().CurrentPopups(), IsOpenShop)) return;
    // Null means that the shop didn't open, and the message below follows.
    if (auto* shop = BaseScene::CurrentScene->OpenPopup<MainStoreController>("store/Store")) {
        if (isForCoins) shop->LeadToCoins();
        return;
    }
    GenericPopupWithText::Tell(Localizer::Localize("shop_closed_title"),
                               Localizer::Localize("shop_closed_message"), {{Localizer::Localize("ok"), {}}});
}

void StoreDoor::WhenEnabled() {
    constexpr int firstLevel = 5;
    const GlobalManager& game = GlobalManager::Instance();
    // At level 4 the button is hidden, at 5 it stays. This is looked at only on enabling, and
    // nothing here shows a hidden button again.
    if (!ServerWrapper::Instance().HasServer() || game.playerData.matchLevel.Get() < firstLevel ||
        (isForCoins && HasBuiltAll()))
        Object().SetActive(false);
}

}  // namespace Game
