#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/async/Task.h"
#include "platform/core/Results.h"
#include "platform/core/logging/PlatformLogger.h"
#include "platform/purchases/IAndroidNativeBridge.h"
#include "platform/purchases/Purchase.h"

namespace Vuderaz::Platform::Purchases {

// The payment joins what it has to say: "tickets_2;5e0c7d1a;0" has three parts.
std::vector<std::string> PartsOf(std::string_view text, char between);

// Speaks with the phone's payment: makes calls of what is wanted, and finds out whom its answers are for.
// Each waits for one at a time.
class PurchasesAndroidBinding : public Engine::Handled {
public:
    PurchasesAndroidBinding(IAndroidNativeBridge& native, PlatformLogger logger);

    // Something was paid for which nobody waits: in an earlier run, or long after the player was asked.
    Engine::Event<const Purchase&> PendingPurchaseSucceeded;
    Engine::Event<const Purchase&> PaymentOk;

    Engine::Task<Result<>> Initialize(const std::vector<ProductConfiguration>& products,
                                      const std::vector<std::string>& enabledServices,
                                      const std::string& deviceId);
    void SetPlayerId(const std::string& playerId);
    // Goes with each payment from now on.
    void SetPayload(const TextMap& payload);
    Engine::Task<Result<Purchase>> BuyProduct(const PurchaseParams& params);
    Engine::Task<Result<Purchase>> BuySubscription(const PurchaseParams& params,
                                                   const std::string& idToReplace);
    // Whoever waits for a purchase is told that it is pending.
    void StopWaiting() { OnPurchaseError("PURCHASE_PENDING;"); }
    Engine::Task<Result<std::vector<Purchase>>> RestorePurchases();
    // Products joined by '|', each with its name, SKU, price, currency and value joined by ';'.
    std::string GetProductsList();
    // The SKUs of those that couldn't be loaded.
    Engine::Task<Result<std::vector<std::string>>> RequestProducts();

private:
    // Somebody who waits for an answer, if anybody does.
    template <class T>
    class Waiting {
    public:
        Engine::Task<Result<T>> Begin() {
            if (!answer) answer.emplace();
            return answer->Task();
        }
        bool Is() const { return answer.has_value(); }
        // They may ask for the next thing at once.
        void End(Result<T> result) {
            if (const auto ended = std::exchange(answer, std::nullopt)) ended->TrySet(std::move(result));
        }

    private:
        std::optional<Engine::Completion<Result<T>>> answer;
    };

    Engine::Task<Result<Purchase>> Buy(const char* method, const std::string& sku,
                                       IAndroidNativeBridge::Arguments arguments);
    void Hear(const std::string& message, const std::string& text);
    void OnPurchaseSuccess(const std::string& text);
    void OnPurchaseError(const std::string& text);
    void OnPurchasesRestoreFinished(const std::string& text);

    IAndroidNativeBridge& native;
    PlatformLogger logger;
    Waiting<void> start;
    Waiting<Purchase> purchase;
    Waiting<std::vector<Purchase>> restoration;
    Waiting<std::vector<std::string>> update;
    std::string currentPurchaseSku;
};

}  // namespace Vuderaz::Platform::Purchases
