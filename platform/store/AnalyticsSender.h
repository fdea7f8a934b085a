#pragma once

#include "platform/analytics/IAnalytics.h"
#include "platform/store/StoreContent.h"
#include "platform/store/StoreOptions.h"

namespace google::protobuf {
class Message;
}

namespace Vuderaz::Platform::Store {

// Tells analytics of each step of a purchase, of a claim and of the store's content. Nothing that goes wrong
// here may stop a purchase.
class AnalyticsSender {
public:
    explicit AnalyticsSender(Analytics::IAnalytics& analytics) : analytics(&analytics) {}

    void StoreContentUpdated(const StoreContent& content) const;

    // One attempt of a player to buy something, however they pay.
    struct Attempt {
        std::string productId, purchaseId;
        AnalyticsPlacement placement;
        // What helped to pay it.
        bool convertedCurrencies = false;
        std::string supplementaryIapProductId{};
    };
    void BuyProductAttempted(const Attempt& attempt) const;
    void BuyProductSucceeded(const Attempt& attempt) const;
    void BuyProductFailed(const Attempt& attempt, const std::string& reason) const;
    // What was bought, and what it cost: for money, what that is worth in a currency of the game.
    void PurchaseInfo(const Attempt& attempt, const Product& product, const StoreContent& content) const;

    // A payment with money.
    void BuyProductStarted(const Product& product, const AnalyticsPlacement& placement) const;
    void ConcurrentIapNotAllowed(const Product& product) const;
    void CreateIntentionToBuySucceeded(const Product& product) const;
    void CreateIntentionToBuyFailed(const Product& product, const Error& error) const;
    void IapStarted(const Product& product, const AnalyticsPlacement& placement) const;
    void IapSucceeded(const Product& product, const std::string& transactionId) const;
    void IapFailed(const Product& product, const Error& error) const;

    void ClaimProductOrderStarted(const IapOrder& order) const;
    void ClaimProductOrderSucceeded(const IapOrder& order) const;
    void ClaimProductOrderFailed(const IapOrder& order, const Error& error) const;

    // The phone's payment begins to work.
    void InitializeIap(const std::vector<ProductSku>& skus) const;
    void IapInitializationSucceeded() const;
    void IapInitializationFailed(const Error& error) const;

private:
    void Send(const google::protobuf::Message& event) const;

    Analytics::IAnalytics* analytics;
};

// The price in currencies of the game; what costs money is reckoned in one. Empty where nobody can tell.
CurrencyAmounts ConvertReferencePriceToCurrency(const Product& product, const StoreContent& content);

}  // namespace Vuderaz::Platform::Store
