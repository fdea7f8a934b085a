#pragma once

#include <map>
#include <string>

#include "platform/core/PlatformIdentity.h"
#include "platform/purchases/Purchases.h"
#include "platform/store/StoreContext.h"

namespace Vuderaz::Platform::Store {

// Has a product paid with money: the service is asked whether it may be sold, and then the phone asks the
// player. One payment at a time.
class PurchaseIapProvider : public Engine::Handled {
public:
    PurchaseIapProvider(StoreContext& store, Purchases::Purchases& purchases, const PlatformIdentity& game);

    // What was paid, and has yet to be handed over.
    Engine::Task<Result<IapOrder>> BuyProduct(Product product, PurchaseParams params);
    Engine::Task<Result<IapOrder>> Subscribe(Product product, PurchaseParams params);
    // Waits for a payment that is still to come.
    Engine::Task<Result<IapOrder>> RegisterPendingOrder(const std::string& sku);

    bool IsIapPendingInSession() const { return isIapPendingInSession; }
    Engine::Event<bool> OnIapPendingInSessionChanged;
    // Something was paid that nobody waits for. It is among the player's orders.
    Engine::Event<> paymentArrived;

private:
    void SetPending(bool isPending);
    Engine::Task<Result<IapOrder>> TriggerInAppPurchase(Product product, PurchaseParams params);
    // Whichever comes first ends the wait: the payment's answer, or the news that it was paid.
    Engine::Task<> Follow(Engine::Task<Result<Purchases::Purchase>> buying, Product product);
    // Whoever waited may wait for the next payment at once. False if nobody did.
    bool End(const std::string& sku, Result<IapOrder> paid);
    void IapOnPurchaseEvent(const Purchases::Purchase& purchase);

    StoreContext& store;
    Purchases::Purchases& purchases;
    const PlatformIdentity& game;
    std::map<std::string, Engine::Completion<Result<IapOrder>>> awaited;  // by SKU
    bool isIapPendingInSession = false;
};

}  // namespace Vuderaz::Platform::Store
