#include "platform/store/PurchaseProvider.h"

#include "platform/store/StoreError.h"

namespace Vuderaz::Platform::Store {

using Engine::Task;

Exception PurchaseProvider::NotGiven(const char* message, const Product& product, const Exception& cause) {
    return Failure(
        {"500",
         message,
         {{"Message", Engine::Describe(cause)}, {"SKU", product.price.sku}, {"ProductID", product.id}}});
}

Task<Result<Content>> PurchaseProvider::Buy(Product product, PurchaseParams params) {
    // Before anything is paid.
    const Result<> possible = store.game.contentGiver->Check(product.content);
    if (!possible && !product.isSubscription)
        co_return NotGiven(Errors::contentNotGiven, product, possible.error());
    product.content.identification.countsAtOnce = params.countsAtOnce;
    product.content.metadata = params.customMetadata;
    const Task<Result<Content>> buying = product.IsIap()
                                             ? BuyForMoney(std::move(product), std::move(params))
                                             : BuyForCurrencies(std::move(product), std::move(params));
    co_return co_await buying;
}

Task<Result<Content>> PurchaseProvider::BuyForMoney(Product product, PurchaseParams params) {
    Result<IapOrder> order = co_await payments.BuyProduct(product, std::move(params));
    if (!order) co_return order.error();
    const Result<> given = store.game.contentGiver->Give(EnrichContentWithPurchase(product.content, *order));
    // The order stays, and is settled later.
    if (!given) co_return NotGiven(Errors::paidContentNotGiven, product, given.error());
    store.cache.DecreaseProductSupply(product.id);
    order->content = product.content;
    co_return co_await claims.ClaimProductOrder(*order, false);
}

Task<Result<Content>> PurchaseProvider::BuyForCurrencies(Product product, PurchaseParams params) {
    const std::string reason = params.placement.value.empty()
                                   ? AnalyticsPlacement::OptimisticPurchaseCharging.value
                                   : params.placement.value;
    if (!store.game.charger->SpendCurrencies(product.price.currencies, reason))
        co_return Failure(Errors::InsufficientCurrencies);
    const Result<> given = store.game.contentGiver->Give(product.content);
    if (!given) co_return NotGiven(Errors::contentNotGiven, product, given.error());
    store.cache.DecreaseProductSupply(product.id);
    store.logger.LogDebug("[Store] Buying product {0} using currencies.", product.id);
    co_return co_await store.client.BuyProduct(product, std::move(params.customMetadata));
}

}  // namespace Vuderaz::Platform::Store
