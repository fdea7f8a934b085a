/*
 * Keeps the content and the phone's prices together, whichever of them comes first or is renewed.
 * Both setters lead to LayPrices, which writes the prices into the products.
 */
#include "platform/store/StoreCache.h"

#include <algorithm>

namespace Vuderaz::Platform::Store {

void StoreCache::SetContent(StoreContent newContent) {
    content = std::move(newContent);
    // Fresh content arrives without localized prices, so the known ones are laid on it again.
    if (!localizedPrices.empty()) LayPrices();
}

void StoreCache::SetLocalizedPrices(std::map<std::string, LocalizedPrice> newPrices) {
    if (newPrices.empty()) return logger.LogWarning("[Store] Missing localized prices for products.");
    localizedPrices = std::move(newPrices);
    LayPrices();
}

void StoreCache::LayPrices() {
    for (Product& product : content.products) {
        if (!product.IsIap()) continue;
        const auto price = localizedPrices.find(product.price.sku);
        if (price == localizedPrices.end()) {
            logger.LogWarning("[Store] Store content product {0} does not have localized price",
                              product.price.sku);
        } else {
            product.localizedPrice = price->second;
        }
    }
}

void StoreCache::DecreaseProductSupply(const std::string& productId) {
    // An unknown id changes nothing. Unlimited products are counted down too, but IsOnSale ignores
    // their number.
    const auto sold = std::ranges::find(content.products, productId, &Product::id);
    if (sold != content.products.end()) --sold->supply;
}

}  // namespace Vuderaz::Platform::Store
