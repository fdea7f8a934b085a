#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "platform/analytics/IAnalytics.h"
#include "platform/purchases/PurchasesAndroidBinding.h"

namespace Vuderaz::Platform {

class PlatformIdentification;
class VuderazPlatform;

namespace Purchases {

// Purchases that nobody has asked for in this run. Those that come before anybody listens wait for the first
// who does.
class PurchaseNews {
public:
    using Handler = std::function<void(const Purchase&)>;

    template <class Owner>
    void Subscribe(Engine::Handle<Owner> owner, Handler handler) {
        listeners.Subscribe(owner, handler);
        for (const Purchase& purchase : std::exchange(unheard, {})) handler(purchase);
    }
    void Tell(const Purchase& purchase) {
        if (!listeners.HasHandlers()) return unheard.push_back(purchase);
        listeners(purchase);
    }

private:
    Engine::Event<const Purchase&> listeners;
    std::vector<Purchase> unheard;
};

// Sells for money, through the phone's payment: one product at a time, and only those that it was started
// with.
class Purchases : public Engine::Handled {
public:
    Purchases(IAndroidNativeBridge& native, PlatformIdentification& identification,
              Analytics::IAnalytics& analytics, PlatformLogger logger);

    // Once in a run. One that has failed may be tried again.
    Engine::Task<Result<>> Initialize(PurchasesOptions options, std::vector<std::string> enabledServices);
    bool IsInitialized() const { return isInitialized; }

    // Errors are a `PurchaseError`. A subscription may take another one's place.
    Engine::Task<Result<Purchase>> Buy(PurchaseParams params, std::string replacedSku = "");
    // For a payment that never answers: it ends as pending, and the next one can begin. Should it be paid
    // after all, that is news.
    void StopWaiting() { binding.StopWaiting(); }
    // What the player has bought for good, on whichever device.
    Engine::Task<Result<std::vector<Purchase>>> RestorePurchases();

    // What the payment knows of them; before it has started, what it knew last.
    std::vector<Product> GetProductsList();
    Engine::Task<Result<LoadedProducts>> RequestProducts();

    PurchaseNews PendingPurchaseSucceeded, PaymentSucceeded;

private:
    Engine::Task<Result<>> Start(PurchasesOptions options, std::vector<std::string> enabledServices);
    Exception Fail(PurchaseErrorType type, const std::string& reason) const;
    void TellStart(const char* name, TextMap parameters) const;

    PurchasesAndroidBinding binding;
    PlatformIdentification& identification;
    Analytics::IAnalytics& analytics;
    PlatformLogger logger;
    std::map<std::string, ProductConfiguration> products;
    TextMap defaultMetadata;
    bool isInitialized = false, isProcessingPurchase = false;
    std::int64_t initStartTime = 0;  // in milliseconds since 1970, of the last try
};

// Joins the platform along with the phone's payment. Needs analytics there.
Purchases& AddPurchases(VuderazPlatform& platform);

}  // namespace Purchases
}  // namespace Vuderaz::Platform
