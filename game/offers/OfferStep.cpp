/*
 * Ties an offer's button at home to its rule. Each refresh asks the rule which offer is on, then
 * shows or hides the button; changed offers, new shop content, a click and the button's timer all
 * lead back to it. Both ways into the dialog mark the offer as seen first.
 */
#include "game/offers/OfferStep.h"

#include "game/scenes/BaseScene.h"
#include "game/store/Shop.h"

namespace Game {

void OfferDisplayButton::OnClick() {
    Rule().MarkOpenedToday();
    // Whoever is quicker than home begins its time themselves.
    Rule().MarkOfferSeen();
    // Told after both marks, so that the refresh it sets off already reads them.
    opened();
    BaseScene::CurrentScene->OpenPopup(Rule().dialog);
}

void OfferDisplayButton::Show(const ShownOffer& offer, std::function<void()> whenOver) {
    warning->SetActive(!Rule().WasOpenedToday());
    timer->Setup(offer.end, std::move(whenOver));
}

void OfferStep::FirstFrame() {
    const Engine::Handle<OfferStep> self(this);
    LiveopsOffers::Instance().changed.Subscribe(self, [this] { Refresh(); });
    Shop::Instance().contentChanged.Subscribe(self, [this] { Refresh(); });
    button->opened.Subscribe(self, [this] { Refresh(); });
    Refresh();
}

void OfferStep::Refresh() {
    const std::optional<ShownOffer> offer = button->Rule().GetFirstValidOffer();
    isNew = button->Rule().CanForceDisplay();
    button->Object().SetActive(offer.has_value());
    if (offer) button->Show(*offer, [this] { Refresh(); });
}

Engine::Routine OfferStep::Show() {
    button->Rule().MarkOfferSeen();
    // Its time may begin now.
    Refresh();
    co_await ShowDialog(button->Rule().dialog);
}

}  // namespace Game
