#pragma once

#include <vector>

#include "game/offers/OfferRule.h"
#include "game/store/CardSource.h"
#include "game/ui/GenericTimer.h"

namespace Game {

// Shows an offer on a card or in its dialog: each product in its place, and how long it still goes on.
class OfferDisplay : public Engine::Component {
public:
    static auto Fields() {
        return Engine::Members<Engine::Optional(&OfferDisplay::products), &OfferDisplay::timer>();
    }
    static auto Operations() { return Engine::Members<&OfferDisplay::View>(); }

    // Opens its dialog.
    void View();

    void Show(const OfferRule& newRule, const ShownOffer& offer, std::function<void()> whenOver);
    const std::vector<Engine::Handle<ProductCard>>& Products() const { return products; }

private:
    const OfferRule* rule = nullptr;
    std::vector<Engine::Handle<ProductCard>> products;
    Engine::Handle<GenericTimer> timer;
};

// Puts an offer that is on among the cards of the shop.
class OfferCard : public CardSource {
public:
    static auto Fields() { return Engine::Members<&OfferCard::rule>(); }

    void AddCards(const ShelfOfCards& shelf) override;

private:
    // Whether there was an offer to add.
    bool Add(const ShelfOfCards& shelf);

    std::string rule;
    bool isShown = false;
};

}  // namespace Game
