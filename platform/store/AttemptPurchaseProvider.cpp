#include "platform/store/AttemptPurchaseProvider.h"

#include "engine/core/Clock.h"
#include "engine/core/Uuid.h"
#include "platform/store/StoreError.h"

namespace Vuderaz::Platform::Store {

using Engine::Task;

namespace {

std::vector<std::string> TypesOf(const CurrencyAmounts& amounts) {
    std::vector<std::string> types;
    for (const auto& [type, amount] : amounts) types.push_back(type);
    return types;
}

}  // namespace

// Whoever sells a live offer has looked at it.
Result<> AttemptPurchaseProvider::Check(const Product& product) const {
    if (!product.IsOffer()) {
        const Product* const known = store.cache.Content().Find(product.id);
        if (!known) return Failure(Errors::ProductNotFound);
        if (known->isSupplyLimited && known->supply <= 0) return Failure(Errors::ProductSupplyLimitReached);
        if (!known->IsOnSale(Engine::Clock::Current().UtcNow())) return Failure(Errors::ProductNotFound);
    }
    if (!product.IsIap() && !store.game.charger->HasEnoughCurrency(product.price.currencies))
        return Failure(Errors::InsufficientCurrencies);
    return {};
}

Task<Result<Content>> AttemptPurchaseProvider::BuyProduct(Product product, PurchaseParams params) {
    AnalyticsSender::Attempt attempt{product.id, Engine::NewUuid(), params.placement};
    store.analytics.BuyProductAttempted(attempt);
    const Result<> possible = Check(product);
    if (IsFailure(possible.error(), Errors::InsufficientCurrencies)) {
        const Result<Help> helped = co_await FindCurrencies(product.price.currencies, params);
        if (!helped) co_return helped.error();
        attempt.convertedCurrencies = helped->convertedCurrencies;
        attempt.supplementaryIapProductId = helped->iapProductId;
    } else if (!possible) {
        co_return possible.error();
    }
    Result<Content> bought = co_await purchases.Buy(product, std::move(params));
    if (!bought) {
        store.analytics.BuyProductFailed(attempt, Engine::Describe(bought.error()));
        co_return bought;
    }
    store.analytics.BuyProductSucceeded(attempt);
    store.analytics.PurchaseInfo(attempt, product, store.cache.Content());
    co_return bought;
}

Task<Result<AttemptPurchaseProvider::Help>> AttemptPurchaseProvider::FindCurrencies(CurrencyAmounts price,
                                                                                    PurchaseParams params) {
    const Result<> converted = co_await Convert(price);
    if (converted) co_return Help{.convertedCurrencies = true};
    if (!IsFailure(converted.error(), Errors::CurrencyConversionFailed)) co_return converted.error();
    co_return co_await BuyCurrencies(std::move(price), std::move(params));
}

Task<Result<>> AttemptPurchaseProvider::Convert(CurrencyAmounts price) {
    ICurrencyConverter& converter = *store.game.currencyConverter;
    const CurrencyAmounts missing = converter.MissingCurrencies(price);
    if (!converter.ExistsConversionsTo(TypesOf(missing))) co_return Failure(Errors::CurrencyConversionFailed);
    const CurrencyAmounts costs = converter.GetConversionCosts(missing);
    const std::vector<ConversionPair> pairs = converter.GetConversionPairs(missing);
    const bool isAgreed = co_await store.game.conversionConfirmationHook->ConversionConfirmationHook(pairs);
    if (!isAgreed || !store.game.charger->HasEnoughCurrency(costs)) {
        const Error& error = isAgreed ? Errors::CurrencyConversionFailed : Errors::CurrencyConversionDeclined;
        store.logger.LogError("[Store] {0}", error.message);
        co_return Failure(error);
    }
    const Result<> converted = co_await converter.ConvertCurrencies(pairs);
    if (!converted) co_return Failure(Errors::CurrencyConversionFailed);
    co_return Result<>();
}

Task<Result<AttemptPurchaseProvider::Help>> AttemptPurchaseProvider::BuyCurrencies(CurrencyAmounts price,
                                                                                   PurchaseParams params) {
    const ICurrencyConverter& converter = *store.game.currencyConverter;
    CurrencyAmounts missing = converter.MissingCurrencies(price);
    // Then it is the other currency that is missing.
    if (converter.ExistsConversionsTo(TypesOf(missing)))
        missing = converter.MissingCurrencies(converter.GetConversionCosts(missing));
    const Task<Result<std::string>> asking =
        store.game.callIapToAcquireCurrencyHook->CallIapToAcquireCurrencyHook(std::move(missing));
    const Result<std::string> wanted = co_await asking;
    if (!wanted) co_return Failure(Errors::PurchaseDeclined);
    const Product* const sold = store.cache.Content().Find(*wanted);
    if (!sold) co_return Failure(Errors::ProductNotFound);
    if (const Result<> possible = Check(*sold); !possible) co_return possible.error();
    const Result<Content> bought = co_await purchases.Buy(*sold, std::move(params));
    if (!bought) co_return bought.error();
    co_return Help{.iapProductId = *wanted};
}

}  // namespace Vuderaz::Platform::Store
