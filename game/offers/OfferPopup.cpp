/*
 * Runs the dialog of an offer from the check before it opens to the purchase. The rule is asked
 * both in CanOpen and on creation, and the display then gets the offer. A purchase closes the
 * dialog first and goes on without it.
 */
#include "game/offers/OfferPopup.h"

#include "game/offers/OfferRecords.h"

namespace Game {

using Engine::Task;

bool OfferPopup::CanOpen() const {
    const std::optional<ShownOffer> offer = OfferRule::Named(rule).GetFirstValidOffer();
    // Each place needs a product: an offer of two doesn't open a dialog with three.
    return offer && offer->products.size() == display->Products().size();
}

void OfferPopup::WhenCreated() {
    Popup::WhenCreated();
    const OfferRule& offered = OfferRule::Named(rule);
    const std::optional<ShownOffer> offer = offered.GetFirstValidOffer();
    if (!offer) return;
    display->Show(offered, *offer, [this] { Close(); });
    for (const auto& product : display->Products())
        product->onPurchase = [this](ProductCard& pressed) { PurchaseProduct(pressed.Product()); };
    const std::string& name = offered.nameForAnalytics;
    origin = name;
    report.Opened("Open" + name, name);
    report.Attempted(offer->products.front());
    OfferRecords::Instance().NotifyDisplay(offer->products.front().sold.id);
    onClose.AddListener([this, &name] {
        // A purchase reports its exit itself when it ends, so `isBuying` has to be set before
        // Close.
        if (!isBuying) report.Closed("Exit" + name);
    });
}

void OfferPopup::FoundIn(Engine::Handle<MainStoreController> newShop) {
    shop = newShop;
    origin = shop ? "Store" : "Match3";
}

void OfferPopup::PurchaseProduct(const StoreProduct& product) {
    if (IsClosing()) return;
    isBuying = true;
    report.Attempted(product);
    Close();
    Purchase(product, origin, report, shop);
}

// Static, with its arguments by value, so that it needs nothing of the dialog after the wait. The
// shop may be gone by then too, hence the check of its handle.
Task<> OfferPopup::Purchase(StoreProduct product, std::string origin, StoreReport report,
                            Engine::Handle<MainStoreController> shop) {
    const PurchaseResult result = co_await StoreControlBase::Buy(std::move(product), std::move(origin));
    if (result == PurchaseResult::Done) {
        report.Bought();
        if (shop) shop->Close();
    }
    report.Closed("Exit" + report.Place());
}

}  // namespace Game
