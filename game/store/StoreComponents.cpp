#include "game/store/StoreComponents.h"

#include "engine/scene/Templates.h"
#include "game/store/ArrivedPurchases.h"

namespace Game {

void RegisterStoreComponents(Engine::ComponentTypes& types) { types.AddAll<ArrivedPurchases>(); }

}  // namespace Game
