#pragma once

#include "platform/store/PurchaseProvider.h"

namespace Vuderaz::Platform::Store {

// Where every purchase begins. It finds out whether the player can have the product, and helps one who lacks
// a currency: another may be turned into it, or it may be bought for money.
class AttemptPurchaseProvider {
public:
    AttemptPurchaseProvider(StoreContext& store, PurchaseProvider& purchases)
        : store(store),
          purchases(purchases) {}

    // Nothing was paid if it fails here.
    Engine::Task<Result<Content>> BuyProduct(Product product, PurchaseParams params);

private:
    // How a player came to pay what they couldn't.
    struct Help {
        bool convertedCurrencies = false;
        std::string iapProductId{};
    };

    Result<> Check(const Product& product) const;
    Engine::Task<Result<Help>> FindCurrencies(CurrencyAmounts price, PurchaseParams params);
    // Errors::CurrencyConversionFailed where there is none to be had.
    Engine::Task<Result<>> Convert(CurrencyAmounts price);
    Engine::Task<Result<Help>> BuyCurrencies(CurrencyAmounts price, PurchaseParams params);

    StoreContext& store;
    PurchaseProvider& purchases;
};

}  // namespace Vuderaz::Platform::Store
