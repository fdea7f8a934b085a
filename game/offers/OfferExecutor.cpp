#include "game/offers/OfferExecutor.h"

#include <nlohmann/json.hpp>

#include "engine/core/Journal.h"
#include "engine/data/Json.h"
#include "engine/storage/Content.h"

namespace Game {

// In dollars, where the shop knows no others.
OfferExecutor::OfferExecutor() {
    const Engine::Json catalogue =
        Engine::ParseJson(Engine::Content::Current().Text("tables/catalogue").value());
    for (const Engine::Json& sold : catalogue["storeContent"]["productSkus"]) {
        prices[sold["sku"]] = sold["fallbackPrice"];
    }
}

std::string OfferExecutor::GetPriceFromSKU(const std::string& sku) {
    const auto price = prices.find(sku);
    if (price != prices.end()) return price->second;
    Engine::LogError("[Offer Executor] Could not retrieve SKU info: " + sku);
    return "$99.99";
}

Engine::Task<OfferExecutor::StartPurchaseResponse> OfferExecutor::StartPurchase(
    StartPurchaseRequest request) {
    if (shop) return shop(std::move(request));
    return []() -> Engine::Task<StartPurchaseResponse> {
        co_return StartPurchaseResponse{false, VUV::Liveops::Offers::ErrorType::Fail, "The shop is closed"};
    }();
}

}  // namespace Game
