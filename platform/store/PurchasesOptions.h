#pragma once

#include <chrono>
#include <functional>
#include <string>
#include <vector>

#include "platform/core/TextMap.h"

namespace Vuderaz::Platform {

struct PurchaseError;

enum class ProductType { ConsumableInAppPurchase, NonConsumableInAppPurchase, Subscription };

// Something that is sold for real money.
struct ProductConfiguration {
    std::string sku;
    ProductType productType = ProductType::ConsumableInAppPurchase;
};

struct PurchasesOptions {
    std::vector<ProductConfiguration> productConfigs;
    // Told once whether anything can be bought; without an error all is well.
    std::function<void(const PurchaseError* error)> purchasesInitialized;
    std::chrono::seconds startPurchaseTimeout{8};
    // Sent with every purchase.
    TextMap customMetadata;
};

}  // namespace Vuderaz::Platform
