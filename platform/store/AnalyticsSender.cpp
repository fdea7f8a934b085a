/*
 * Turns what happens in the store into analytics events. Most methods work in the same steps: `Of`
 * starts an event from an attempt, a product or an order, `With` adds an error or a placement
 * where there is one, and `Send` passes the event on under its protobuf name. Nothing is kept
 * between calls, so events that belong together are linked only by the ids they carry.
 */
#include "platform/store/AnalyticsSender.h"

#include <cmath>
#include <nlohmann/json.hpp>

#include "platform/analytics/MessageEvent.h"
#include "platform/core/JsonText.h"
#include "protocol/catalog/modules/store/buy_product_attempted.pb.h"
#include "protocol/catalog/modules/store/buy_product_failed.pb.h"
#include "protocol/catalog/modules/store/buy_product_started.pb.h"
#include "protocol/catalog/modules/store/buy_product_succeeded.pb.h"
#include "protocol/catalog/modules/store/claim_product_order_failed.pb.h"
#include "protocol/catalog/modules/store/claim_product_order_started.pb.h"
#include "protocol/catalog/modules/store/claim_product_order_succeeded.pb.h"
#include "protocol/catalog/modules/store/concurrent_iap_not_allowed.pb.h"
#include "protocol/catalog/modules/store/create_intention_to_buy_failed.pb.h"
#include "protocol/catalog/modules/store/create_intention_to_buy_succeeded.pb.h"
#include "protocol/catalog/modules/store/iap_initialization_failed.pb.h"
#include "protocol/catalog/modules/store/iap_initialization_succeeded.pb.h"
#include "protocol/catalog/modules/store/iap_started.pb.h"
#include "protocol/catalog/modules/store/iap_store_failed.pb.h"
#include "protocol/catalog/modules/store/iap_succeeded.pb.h"
#include "protocol/catalog/modules/store/initialize_iap.pb.h"
#include "protocol/catalog/modules/store/purchase_info.pb.h"
#include "protocol/catalog/modules/store/store_content_updated.pb.h"

namespace Vuderaz::Platform::Store {
namespace {

namespace Events = catalog::modules::store;

// The caller names the event, and the type of the argument picks among the `Of` templates. An
// event whose message lacks one of the fields set here doesn't compile.
template <class Event>
Event Of(const AnalyticsSender::Attempt& attempt) {
    Event event;
    event.set_purchase_id(attempt.purchaseId);
    event.set_product_id(attempt.productId);
    event.set_placement(attempt.placement.value);
    return event;
}

template <class Event>
Event Of(const Product& product) {
    Event event;
    event.set_sku(product.price.sku);
    event.set_product_id(product.id);
    return event;
}

// An order is known by its payment.
template <class Event>
Event Of(const IapOrder& order) {
    Event event;
    event.set_order_id(order.transactionId);
    event.set_transaction_id(order.transactionId);
    event.set_product_id(order.productId);
    event.set_sku(order.sku);
    return event;
}

// Takes the event by value and gives it back, so that it can be wrapped around `Of` in one
// expression.
template <class Event>
Event With(Event event, const Error& error) {
    event.set_error_code(error.code);
    event.set_error_reason(error.message);
    return event;
}

template <class Event>
Event With(Event event, const AnalyticsPlacement& placement) {
    event.set_placement(placement.value);
    return event;
}

void Fill(catalog::modules::wallet::WalletCurrency& event, const std::string& type, std::int64_t amount) {
    event.set_currency_type(type);
    event.set_amount(amount);
}

}  // namespace

// What a product costs in game currency. One that isn't sold for money simply has its own price.
// For the others the reference price of the SKU is divided by the money value of the refund
// currency: 499 at a value of 100 is 4.99, which is told as 5.
CurrencyAmounts ConvertReferencePriceToCurrency(const Product& product, const StoreContent& content) {
    if (!product.IsIap()) return product.price.currencies;
    const RefundConversion& refund = content.refundConversion;
    // Keeps the division below from having zero or less under it. The empty result makes
    // `PurchaseInfo` leave the cost out.
    if (refund.realMoneyValue <= 0) return {};
    const ProductSku* const sku = content.FindSku(product.price.sku);
    // An unknown SKU counts as 0, so the result still names the refund currency, with the amount
    // 0. Both numbers become doubles first, so that the fraction survives until the rounding.
    const double ratio =
        sku ? static_cast<double>(sku->referencePrice) / static_cast<double>(refund.realMoneyValue) : 0;
    // Halves go to the even neighbour.
    return {{refund.currency, std::llrint(ratio)}};
}

void AnalyticsSender::Send(const google::protobuf::Message& event) const {
    // The type name includes the package, as in "catalog.modules.store.BuyProductStarted".
    // Renaming a message or its package therefore renames the event for whoever reads it.
    analytics->SendEvent(event.GetTypeName(), Analytics::ParametersOf(event));
}

void AnalyticsSender::StoreContentUpdated(const StoreContent& content) const {
    Events::StoreContentUpdated event;
    for (const Product& product : content.products) event.add_product_ids(product.id);
    Send(event);
}

void AnalyticsSender::BuyProductAttempted(const Attempt& attempt) const {
    Send(Of<Events::BuyProductAttempted>(attempt));
}

void AnalyticsSender::BuyProductSucceeded(const Attempt& attempt) const {
    auto event = Of<Events::BuyProductSucceeded>(attempt);
    event.set_order_id("not_implemented");  // as whoever reads these events expects it
    event.set_converted_currencies(attempt.convertedCurrencies);
    // The spelling is that of the protocol's field, from which the setter is generated.
    event.set_suplimentary_iap_product_id(attempt.supplementaryIapProductId);
    Send(event);
}

void AnalyticsSender::BuyProductFailed(const Attempt& attempt, const std::string& reason) const {
    auto event = Of<Events::BuyProductFailed>(attempt);
    event.set_reason(reason);
    Send(event);
}

void AnalyticsSender::PurchaseInfo(const Attempt& attempt, const Product& product,
                                   const StoreContent& content) const {
    auto event = Of<Events::PurchaseInfo>(product);
    // `Of` takes only the SKU and the product id from a product. The purchase id links this event
    // to the attempted, succeeded and failed events of the same attempt.
    event.set_purchase_id(attempt.purchaseId);
    // `mutable_content` creates the content when it is first touched, so a product with neither
    // currencies nor items leaves it unset.
    for (const auto& [type, amount] : product.content.currencies)
        Fill(*event.mutable_content()->add_currencies(), type, amount);
    for (const Item& item : product.content.items) {
        auto& told = *event.mutable_content()->add_items();
        told.set_item_id(item.itemInfoId);
        // Each item is an entry of its own, so two equal items give two entries of 1 and not one
        // entry of 2.
        told.set_amount(1);
        told.set_custom_fields(ToJson(item.customFields));
    }
    const CurrencyAmounts cost = ConvertReferencePriceToCurrency(product, content);
    // The event holds a single cost, so only the first currency is told. With none, the field
    // stays unset.
    if (!cost.Empty()) Fill(*event.mutable_currency_cost(), cost.begin()->first, cost.begin()->second);
    // Only products sold for money are looked up. For others, and for a SKU that the content
    // doesn't know, the reference price is left out.
    const ProductSku* const sku = product.IsIap() ? content.FindSku(product.price.sku) : nullptr;
    if (sku) event.set_sku_reference_price(static_cast<double>(sku->referencePrice));
    Send(event);
}

void AnalyticsSender::BuyProductStarted(const Product& product, const AnalyticsPlacement& placement) const {
    Send(With(Of<Events::BuyProductStarted>(product), placement));
}

void AnalyticsSender::ConcurrentIapNotAllowed(const Product& product) const {
    Send(Of<Events::ConcurrentIAPNotAllowed>(product));
}

void AnalyticsSender::CreateIntentionToBuySucceeded(const Product& product) const {
    Send(Of<Events::CreateIntentionToBuySucceeded>(product));
}

void AnalyticsSender::CreateIntentionToBuyFailed(const Product& product, const Error& error) const {
    Send(With(Of<Events::CreateIntentionToBuyFailed>(product), error));
}

void AnalyticsSender::IapStarted(const Product& product, const AnalyticsPlacement& placement) const {
    Send(With(Of<Events::IAPStarted>(product), placement));
}

void AnalyticsSender::IapSucceeded(const Product& product, const std::string& transactionId) const {
    auto event = Of<Events::IAPSucceeded>(product);
    event.set_transaction_id(transactionId);
    Send(event);
}

// Goes out as `IAPStoreFailed`, so it has to be looked for under that name and not under the
// method's.
void AnalyticsSender::IapFailed(const Product& product, const Error& error) const {
    Send(With(Of<Events::IAPStoreFailed>(product), error));
}

// This event and the two for the outcome take the same ids from the order, so a claim can be
// followed from its start to its end.
void AnalyticsSender::ClaimProductOrderStarted(const IapOrder& order) const {
    Send(Of<Events::ClaimProductOrderStarted>(order));
}

void AnalyticsSender::ClaimProductOrderSucceeded(const IapOrder& order) const {
    Send(Of<Events::ClaimProductOrderSucceeded>(order));
}

void AnalyticsSender::ClaimProductOrderFailed(const IapOrder& order, const Error& error) const {
    Send(With(Of<Events::ClaimProductOrderFailed>(order), error));
}

void AnalyticsSender::InitializeIap(const std::vector<ProductSku>& skus) const {
    Events::InitializeIAP event;
    // Tells only the names of the SKUs, in the order given; an empty list still sends the event.
    for (const ProductSku& sku : skus) event.add_skus(sku.sku);
    Send(event);
}

// Has no fields to fill: that it was sent is all it tells.
void AnalyticsSender::IapInitializationSucceeded() const { Send(Events::IAPInitializationSucceeded()); }

void AnalyticsSender::IapInitializationFailed(const Error& error) const {
    // There is no product or order to start from, so the error is added to an empty event.
    Send(With(Events::IAPInitializationFailed(), error));
}

}  // namespace Vuderaz::Platform::Store
