#include "platform/store/StoreCache.h"

#include <algorithm>

namespace Vuderaz::Platform::Store {

void StoreCache::SetContent(StoreContent newContent) {
    content = std::move(newContent);
    LayPrices();
}

void StoreCache::SetLocalizedPrices(std::map<std::string, LocalizedPrice> newPrices) {
    localizedPrices = std::move(newPrices);
    LayPrices();
}

void StoreCache::LayPrices() {
    for (Product& product : content.products) {
        const auto price = localizedPrices.find(product.price.sku);
        if (price != localizedPrices.end()) product.localizedPrice = price->second;
    }
}

void StoreCache::DecreaseProductSupply(const std::string& productId) {
    const auto sold = std::ranges::find(content.products, productId, &Product::id);
    if (sold != content.products.end()) --sold->supply;
}

}  // namespace Vuderaz::Platform::Store
