#include "game/offers/OfferComponents.h"

#include "engine/scene/Templates.h"
#include "game/offers/LiveopsOffers.h"
#include "game/offers/WheelPopup.h"

namespace Game {

void RegisterOfferComponents(Engine::ComponentTypes& types) { types.AddAll<OffersAtHome, WheelPopup>(); }

}  // namespace Game
