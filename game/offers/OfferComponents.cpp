/*
 * Adds the components of offers and the wheel popup to the table of types it is given, all in one
 * call.
 */
#include "game/offers/OfferComponents.h"

#include "engine/scene/Templates.h"
#include "game/offers/LiveopsOffers.h"
#include "game/offers/OfferPopup.h"
#include "game/offers/OfferStep.h"
#include "game/offers/WheelPopup.h"

namespace Game {

void RegisterOfferComponents(Engine::ComponentTypes& types) {
    types.AddAll<OfferCard, OfferDisplay, OfferDisplayButton, OfferPopup, OffersAtHome, OfferStep,
                 WheelPopup>();
}

}  // namespace Game
