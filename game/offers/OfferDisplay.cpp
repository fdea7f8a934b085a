#include "game/offers/OfferDisplay.h"

#include "game/scenes/BaseScene.h"

namespace Game {

void OfferDisplay::View() { BaseScene::CurrentScene->OpenPopup(rule->dialog); }

void OfferDisplay::Show(const OfferRule& newRule, const ShownOffer& offer, std::function<void()> whenOver) {
    rule = &newRule;
    for (std::size_t i = 0; i < products.size() && i < offer.products.size(); ++i)
        products[i]->Show(offer.products[i]);
    timer->Setup(offer.end, std::move(whenOver));
}

void OfferCard::AddCards(const ShelfOfCards& shelf) {
    const OfferRule& offered = OfferRule::Named(rule);
    const std::optional<ShownOffer> offer = offered.GetFirstValidOffer();
    if (!offer) return;
    Engine::SceneObject& card = shelf.Add(offer->products.front()).Object();
    card.Get<OfferDisplay>()->Show(offered, *offer, [&card] { card.Destroy(); });
}

}  // namespace Game
