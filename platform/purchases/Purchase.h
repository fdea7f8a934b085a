#pragma once

#include <chrono>
#include <functional>
#include <optional>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/core/DateTime.h"
#include "engine/core/EnumNames.h"
#include "engine/core/Result.h"
#include "engine/data/Members.h"
#include "platform/core/TextMap.h"

namespace Vuderaz::Platform {

enum class ProductType { ConsumableInAppPurchase, NonConsumableInAppPurchase, Subscription };

// Something that is sold for real money.
struct ProductConfiguration {
    std::string sku;
    ProductType productType = ProductType::ConsumableInAppPurchase;
};

struct PurchasesOptions {
    std::vector<ProductConfiguration> productConfigs;
    std::chrono::seconds startPurchaseTimeout{8};
    // Sent with every purchase.
    TextMap customMetadata;
    // Told whether the payment has started: nothing, or a `PurchaseError`.
    std::function<void(const Result<>&)> initialized;
};

namespace Purchases {

// What the phone's payment tells of it, in the player's money.
struct Product {
    std::string sku, name;
    std::string price;  // "$4.99"
    float priceValue = 0;
    std::string currencyCode;
    ProductType productType = ProductType::ConsumableInAppPurchase;

    static auto Fields() {
        using Own = Product;
        return Engine::Members<Engine::As("Sku", &Own::sku), Engine::As("Name", &Own::name),
                               Engine::As("Price", &Own::price), Engine::As("PriceValue", &Own::priceValue),
                               Engine::As("CurrencyCode", &Own::currencyCode),
                               Engine::As("ProductType", &Own::productType)>();
    }
};

// One that was paid. The order's number is the payment's.
struct Purchase {
    std::string sku, orderId;
    std::optional<Engine::DateTime> expirationDate{};

    static auto Fields() {
        return Engine::Members<&Purchase::sku, &Purchase::orderId, &Purchase::expirationDate>();
    }
};

struct PurchaseParams {
    std::string sku;
    // Where it began, for analytics.
    std::string purchaseLocation{};
    TextMap customMetadata{};
};

struct LoadedProducts {
    std::vector<Product> products;
    // By their SKUs.
    std::vector<std::string> unavailableProducts;

    static auto Fields() {
        return Engine::Members<&LoadedProducts::products, &LoadedProducts::unavailableProducts>();
    }
};

enum class PurchaseErrorType {
    AlreadyInitialized,
    NotInitialized,
    FailedToInitialize,
    ProductsRetrievalFailed,
    UserCanceled,
    ProductNotLoaded,
    PaymentFailed,
    PurchasePending,
    ProductAlreadyOwned,
    PurchaseRestoreFailed,
    ReceiptValidationFailed,
    InvalidReceipt,
};

// Why nothing was paid, or not yet: "UserCanceled: ".
class PurchaseError : public std::runtime_error {
public:
    PurchaseError(PurchaseErrorType error, const std::string& reason)
        : std::runtime_error(std::string(Engine::NameOf(error)) + ": " + reason),
          error(error),
          reason(reason) {}

    const PurchaseErrorType error;
    const std::string reason;
};

}  // namespace Purchases
}  // namespace Vuderaz::Platform
