/*
 * Adds the shop's component types to the given registry in one call. A new component of the shop
 * has to join this list to be registered with them.
 */
#include "game/store/StoreComponents.h"

#include "engine/scene/Templates.h"
#include "game/store/ArrivedPurchases.h"
#include "game/store/GoodsRow.h"
#include "game/store/MainStoreController.h"
#include "game/store/PopupStore.h"
#include "game/store/StoreDoor.h"
#include "game/store/TrialPayment.h"

namespace Game {

void RegisterStoreComponents(Engine::ComponentTypes& types) {
    types.AddAll<ArrivedPurchases, GoodsRow, MainStoreController, PopupStore, ProductCard,
                 ScrollRectCentralizer, StoreDoor, TrialPayment>();
}

}  // namespace Game
