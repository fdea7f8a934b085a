#pragma once

#include "platform/store/ClaimProductOrderProvider.h"
#include "platform/store/PurchaseIapProvider.h"

namespace Vuderaz::Platform::Store {

// Carries a purchase out, from the payment to the goods. What costs currencies of the game is paid and handed
// over at once, and the service hears of it afterwards; what costs money is handed over when it is paid.
class PurchaseProvider {
public:
    PurchaseProvider(StoreContext& store, PurchaseIapProvider& payments, ClaimProductOrderProvider& claims)
        : store(store),
          payments(payments),
          claims(claims) {}

    // What the service says that the player has bought. An error after the payment doesn't take anything
    // back.
    Engine::Task<Result<Content>> Buy(Product product, PurchaseParams params);

private:
    Engine::Task<Result<Content>> BuyForMoney(Product product, PurchaseParams params);
    Engine::Task<Result<Content>> BuyForCurrencies(Product product, PurchaseParams params);
    static Exception NotGiven(const char* message, const Product& product, const Exception& cause);

    StoreContext& store;
    PurchaseIapProvider& payments;
    ClaimProductOrderProvider& claims;
};

}  // namespace Vuderaz::Platform::Store
