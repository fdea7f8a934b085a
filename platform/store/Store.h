#pragma once

#include <string>
#include <vector>

#include "platform/store/AttemptPurchaseProvider.h"

namespace Vuderaz::Platform::Store {

// Sells, for money and for currencies of the game, and hands over what was paid before and didn't arrive. It
// knows what it sells as soon as the player is signed in and the service has answered; until then it refuses
// everything with `Errors::NotInitialized`. Errors are a `StoreError`.
class Store {
public:
    Store(IPlatformNetworking& networking, ServiceClient::Gate gate, Analytics::IAnalytics& analytics,
          Purchases::Purchases& purchases, const PlatformIdentity& game, StoreOptions options,
          PlatformLogger logger);

    void Begin() { Initialize(); }
    // Fetches what is for sale, however long the service is away, and starts the phone's payment. Once it has
    // succeeded it does nothing more; two at a time are one.
    Engine::Task<Result<>> Initialize();
    bool IsInitialized() const { return isInitialized; }

    // What is sold, as it was known last; none before the start.
    const StoreContent* GetStoreContent() const { return isInitialized ? &context.cache.Content() : nullptr; }
    Engine::Task<Result<>> RequestStoreContent();

    // What is owed to the player, as it was known last.
    std::vector<Order> GetPendingOrders() const;
    Engine::Task<Result<std::vector<Order>>> RequestPendingOrders();
    // Hands all of it over. What the player could still lose isn't claimed yet, and stays for the next time.
    // So do those that fail; then the first of their errors is told.
    Engine::Task<Result<std::vector<Order>>> ClaimPendingOrders();

    // One of the store's own products. The player has the goods before the service is told. If only that
    // fails, the error's message is `Errors::claimFailed`, or for what costs currencies its code
    // `Errors::responseError`.
    Engine::Task<Result<Content>> Buy(PurchaseParams params);
    // One of a live offer.
    Engine::Task<Result<Content>> Buy(Product product, PurchaseParams params);

    // For whoever follows payments, and for developers.
    PurchaseIapProvider& Payments() { return payments; }
    const StoreClient& Client() const { return context.client; }

private:
    Engine::Task<Result<>> Start();
    Engine::Task<Result<>> Fetch(StoreClient::Patience patience);
    Engine::Task<Result<>> StartPayment();
    Result<> AssertInitialized() const;

    StoreContext context;
    Purchases::Purchases& purchases;
    PurchaseIapProvider payments;
    ClaimProductOrderProvider claims{context};
    PurchaseProvider purchaseProvider{context, payments, claims};
    AttemptPurchaseProvider attempts{context, purchaseProvider};
    std::optional<Engine::Task<Result<>>> starting;
    bool isInitialized = false;
};

}  // namespace Vuderaz::Platform::Store
