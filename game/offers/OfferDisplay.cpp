/*
 * Fills the places of a display with an offer's products and opens its dialog, and puts offer
 * cards on a shelf of the shop. A card asks its rule for the current offer; if there is none, it
 * tries again whenever the live offers change. The card goes when its time is over or its offer is
 * bought.
 */
#include "game/offers/OfferDisplay.h"

#include "game/offers/OfferPopup.h"
#include "game/scenes/BaseScene.h"
#include "game/store/ScrollRectCentralizer.h"
#include "game/store/Shop.h"

namespace Game {

// Show must have run before, as `rule` is null until then. Outside the shop the handle is empty,
// and the dialog is told so.
void OfferDisplay::View() {
    const Engine::Handle<MainStoreController> shop = Object().GetInParents<MainStoreController>();
    Popup* const dialog = BaseScene::CurrentScene->OpenPopup<OfferPopup>(
        rule->dialog, [&](OfferPopup& offer) { offer.FoundIn(shop); });
    const Engine::Handle<ScrollRectCentralizer> strip = Object().GetInParents<ScrollRectCentralizer>();
    if (dialog == nullptr || !strip) return;
    strip->SetAutoscroll(false);
    dialog->onGone.Subscribe(strip, [strip](Popup&) { strip->SetAutoscroll(true); });
}

void OfferDisplay::Show(const OfferRule& newRule, const ShownOffer& offer, std::function<void()> whenOver) {
    rule = &newRule;
    // The shorter list sets the end: with three places and two products the third place stays as
    // it was.
    for (std::size_t i = 0; i < products.size() && i < offer.products.size(); ++i)
        products[i]->Show(offer.products[i]);
    timer->Setup(offer.end, std::move(whenOver));
}

void OfferCard::AddCards(const ShelfOfCards& shelf) {
    isShown = Add(shelf);
    if (isShown || !shelf.placeForLate) return;
    // The first offers come a moment after the player.
    LiveopsOffers::Instance().changed.Subscribe(Engine::Handle(*this), [this, shelf] {
        // The event can come many times, and this keeps a second card from being added.
        if (!isShown) isShown = Add({*shelf.placeForLate, shelf.looks, shelf.onPurchase, {}});
    });
}

bool OfferCard::Add(const ShelfOfCards& shelf) {
    const OfferRule& offered = OfferRule::Named(rule);
    const std::optional<ShownOffer> offer = offered.GetFirstValidOffer();
    if (!offer) return false;
    Engine::SceneObject& card = shelf.Add(offer->products.front()).Object();
    auto* const display = card.Get<OfferDisplay>();
    display->Show(offered, *offer, [&card] { card.Destroy(); });
    Shop::Instance().offerBought.Subscribe(Engine::Handle(*display),
                                           [&card, key = offer->key](const std::string& bought) {
                                               // Purchases of other offers come through here too,
                                               // so the keys are compared.
                                               if (bought == key) card.Destroy();
                                           });
    return true;
}

}  // namespace Game
