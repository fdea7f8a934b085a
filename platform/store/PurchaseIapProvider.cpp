#include "platform/store/PurchaseIapProvider.h"

#include "platform/store/StoreError.h"

namespace Vuderaz::Platform::Store {

using Engine::Task;
using Purchases::Purchase;
using Purchases::PurchaseError;

namespace {

// What a payment alone tells: products are called like their SKUs.
IapOrder OrderOf(const Purchase& purchase) {
    IapOrder order;
    order.id = order.transactionId = purchase.orderId;
    order.productId = order.sku = purchase.sku;
    return order;
}

IapOrder OrderOf(const Purchase& purchase, const Product& product) {
    IapOrder order = OrderOf(purchase);
    order.productId = product.id;
    order.content = product.content;
    return order;
}

}  // namespace

PurchaseIapProvider::PurchaseIapProvider(StoreContext& store, Purchases::Purchases& purchases,
                                         const PlatformIdentity& game)
    : store(store),
      purchases(purchases),
      game(game) {
    purchases.PendingPurchaseSucceeded.Subscribe(
        Engine::Handle(*this), [this](const Purchase& purchase) { IapOnPurchaseEvent(purchase); });
}

void PurchaseIapProvider::SetPending(bool isPending) {
    if (std::exchange(isIapPendingInSession, isPending) != isPending) OnIapPendingInSessionChanged(isPending);
}

Task<Result<IapOrder>> PurchaseIapProvider::BuyProduct(Product product, PurchaseParams params) {
    if (product.isSubscription) co_return Failure(Errors::SubscriptionsNotSupported);
    store.analytics.BuyProductStarted(product, params.placement);
    if (isIapPendingInSession) {
        store.analytics.ConcurrentIapNotAllowed(product);
        co_return Failure(Errors::ConcurrentIapPurchaseNotAllowed);
    }
    SetPending(true);
    store.logger.LogDebug("[Store] Declaring Intent to buy product: {0}, SKU: {1}.", product.id,
                          product.price.sku);
    store.analytics.CreateIntentionToBuySucceeded(product);
    const Result<> intended = co_await store.client.IntentToBuy(product);
    if (!intended) {
        SetPending(false);
        if (const auto* failure = Engine::ErrorAs<StoreError>(intended.error()))
            store.analytics.CreateIntentionToBuyFailed(product, failure->error);
        co_return intended.error();
    }
    store.analytics.IapStarted(product, params.placement);
    Result<IapOrder> paid = co_await TriggerInAppPurchase(std::move(product), std::move(params));
    SetPending(false);
    co_return paid;
}

Task<Result<IapOrder>> PurchaseIapProvider::Subscribe(Product product, PurchaseParams params) {
    if (isIapPendingInSession) co_return Failure(Errors::ConcurrentIapPurchaseNotAllowed);
    params.customMetadata = {};
    SetPending(true);
    Result<IapOrder> paid = co_await TriggerInAppPurchase(std::move(product), std::move(params));
    SetPending(false);
    co_return paid;
}

Task<Result<IapOrder>> PurchaseIapProvider::RegisterPendingOrder(const std::string& sku) {
    return awaited[sku].Task();
}

Task<Result<IapOrder>> PurchaseIapProvider::TriggerInAppPurchase(Product product, PurchaseParams params) {
    const std::string sku = product.price.sku;
    TextMap payload{{"__vuderaz_platform_productid", product.id},
                    {"__vuderaz_platform_tenantid", game.TenantId()},
                    {"__vuderaz_platform_accountid", game.accountId},
                    {soldContent, ToJson(Content{product.content.currencies, product.content.items})}};
    for (const auto& [key, value] : params.customMetadata) payload.Set(key, value);
    // Who waits holds no part in what is awaited, so that the wait ends with the platform.
    const Task<Result<IapOrder>> waiting = awaited[sku].Task();
    Follow(purchases.Buy({sku, params.placement.value, std::move(payload)}), std::move(product));
    co_return co_await waiting;
}

Task<> PurchaseIapProvider::Follow(Task<Result<Purchase>> buying, Product product) {
    const Engine::Handle<PurchaseIapProvider> self(*this);
    const Result<Purchase> bought = co_await buying;
    if (!self) co_return;
    if (bought) {
        store.analytics.IapSucceeded(product, bought->orderId);
        End(product.price.sku, OrderOf(*bought, product));
        co_return;
    }
    const auto* failure = Engine::ErrorAs<PurchaseError>(bought.error());
    const std::string reason =
        failure && !failure->reason.empty() ? failure->reason : Engine::Describe(bought.error());
    const Error error = Errors::PurchaseFailed.WithMetadata({{"error", reason}});
    store.analytics.IapFailed(product, error);
    End(product.price.sku, Failure(error));
}

bool PurchaseIapProvider::End(const std::string& sku, Result<IapOrder> paid) {
    const auto waiting = awaited.extract(sku);
    return waiting && waiting.mapped().TrySet(std::move(paid));
}

void PurchaseIapProvider::IapOnPurchaseEvent(const Purchase& purchase) {
    if (End(purchase.sku, OrderOf(purchase))) return;
    store.logger.LogWarning("[Store] IAP Purchase Event completed for sku that was never request: {0}",
                            purchase.sku);
    paymentArrived();
}

}  // namespace Vuderaz::Platform::Store
