#pragma once

#include <functional>
#include <string>

#include "game/store/ProductCard.h"

namespace Game {

// A place where products are shown, and what a tap on one of them does.
struct ShelfOfCards {
    Engine::SceneObject& place;
    // Its cards are templates of this folder.
    std::string looks;
    std::function<void(ProductCard&)> onPurchase;
    // Where cards stand that come while the player looks, so that nothing moves under a finger. Without it
    // they don't come.
    Engine::Handle<Engine::SceneObject> placeForLate;

    ProductCard& Add(const StoreProduct& product) const {
        ProductCard& card = ProductCard::Make(looks, product, place);
        card.onPurchase = onPurchase;
        return card;
    }
};

// Something else that has cards in the shop, before its own products: a live offer, for instance. Its
// component stands in the screen's template.
class CardSource : public Engine::Component {
public:
    virtual void AddCards(const ShelfOfCards& shelf) = 0;
};

}  // namespace Game
