#include "game/offers/OfferPopup.h"

#include "game/offers/OfferRecords.h"
#include "game/state/AnalyticsHandler.h"
#include "game/store/StoreControlBase.h"

namespace Game {

using Engine::Task;

bool OfferPopup::CanOpen() const {
    const std::optional<ShownOffer> offer = OfferRule::Named(rule).GetFirstValidOffer();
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
    AnalyticsHandler::Instance().SendPlayerEvent("Open" + offered.nameForAnalytics, {});
    OfferRecords::Instance().NotifyDisplay(offer->products.front().sold.id);
}

void OfferPopup::PurchaseProduct(const StoreProduct& product) {
    if (IsClosing()) return;
    Close();
    Purchase(product, OfferRule::Named(rule));
}

Task<> OfferPopup::Purchase(StoreProduct product, const OfferRule& rule) {
    const Task<PurchaseResult> buying = StoreControlBase::Buy(product, rule.nameForAnalytics);
    const PurchaseResult result = co_await buying;
    AnalyticsHandler::Instance().SendPlayerEvent(
        "Exit" + rule.nameForAnalytics, product.GetAnalyticsParameters(result == PurchaseResult::Done));
}

}  // namespace Game
