#include "game/store/ProductList.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/core/Clock.h"
#include "game/state/AllBuilt.h"
#include "game/store/Shop.h"
#include "protocol/reward.pb.h"

namespace Game {
namespace {

using Vuderaz::Platform::Store::Product;

float PriceOf(const Product& product, float withoutPrice = 0) {
    return product.localizedPrice ? product.localizedPrice->priceValue : withoutPrice;
}

std::vector<Product> OnSale(auto isWanted) {
    std::vector<Product> products;
    const auto* const content = Shop::Instance().GetContent();
    if (!content) return products;
    std::ranges::copy_if(content->products, std::back_inserter(products), [&](const Product& product) {
        return isWanted(product) && product.IsOnSale(Engine::Clock::Current().UtcNow()) && IsOfUse(product);
    });
    return products;
}

std::vector<StoreProduct> Shown(const std::vector<Product>& products) {
    return {products.begin(), products.end()};
}

}  // namespace

std::vector<StoreProduct> ProductsIn(std::string_view section) {
    std::vector<Product> products = OnSale([&](const Product& product) { return product.IsIn(section); });
    if (section == "currencies") {
        // What has no price in money comes last, here and there.
        constexpr float dear = 1000;
        std::ranges::stable_sort(products, {}, [](const Product& product) { return PriceOf(product, dear); });
    } else {
        // Of two that cost the same the later one comes first.
        std::ranges::stable_sort(products, {}, [](const Product& product) { return PriceOf(product); });
        std::ranges::reverse(products);
    }
    return Shown(products);
}

std::vector<StoreProduct> ProductsForLostLevels() {
    std::vector<Product> products = OnSale([](const Product& product) {
        return product.metadata.contains("surfacing") &&
               (product.IsIn("special_bundle") || product.IsIn("bundle"));
    });
    std::ranges::stable_sort(products, {}, [](const Product& product) { return PriceOf(product); });
    return Shown(products);
}

bool IsOfUse(const Product& product) {
    return !HasBuiltAll() ||
           !product.content.currencies.Contains(protos::AwardType_Name(protos::AWARD_COINS));
}

}  // namespace Game
