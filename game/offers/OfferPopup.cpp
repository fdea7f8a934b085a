#include "game/offers/OfferPopup.h"

#include "game/offers/OfferRecords.h"
#include "game/state/AnalyticsHandler.h"
#include "game/state/GlobalManager.h"
#include "game/store/StoreControlBase.h"

namespace Game {

using Engine::Task;

namespace {

void Report(const std::string& event, const OfferRule& rule, AnalyticsHandler::Parameters parameters) {
    parameters.Set("location", rule.nameForAnalytics);
    AnalyticsHandler::Instance().SendPlayerEvent(event + rule.nameForAnalytics, parameters);
}

}  // namespace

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
    const int tickets = GlobalManager::Instance().playerData.tickets.Get();
    Report("Open", offered, {{"currentTickets", std::to_string(tickets)}});
    OfferRecords::Instance().NotifyDisplay(offer->products.front().sold.id);
    onClose.AddListener([this, &offered, first = offer->products.front()] {
        if (!isBuying) Report("Exit", offered, first.GetAnalyticsParameters(false));
    });
}

void OfferPopup::PurchaseProduct(const StoreProduct& product) {
    if (IsClosing()) return;
    isBuying = true;
    Close();
    Purchase(product, OfferRule::Named(rule));
}

Task<> OfferPopup::Purchase(StoreProduct product, const OfferRule& rule) {
    const Task<PurchaseResult> buying = StoreControlBase::Buy(product, rule.nameForAnalytics);
    const PurchaseResult result = co_await buying;
    Report("Exit", rule, product.GetAnalyticsParameters(result == PurchaseResult::Done));
}

}  // namespace Game
