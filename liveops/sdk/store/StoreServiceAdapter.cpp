/*
 * Lets offers be bought straight from the platform's store, while the game still validates offers
 * and looks up prices. Each call first goes through HasGame, and without a game gives back a
 * failed or empty answer instead of reaching further. StartPurchase turns the offer's product into
 * a store product and translates the store's result into the response that offers expect.
 */
#include "liveops/sdk/store/StoreServiceAdapter.h"

#include <nlohmann/json.hpp>

namespace VUV::Liveops::PlatformSDK::Store {
namespace {

using namespace Offers;
using Vuderaz::Platform::Store::AnalyticsPlacement;

constexpr const char* withoutGame =
    "[StoreServiceAdapter] Offers Game Executor (IOffersGameExecutor) is null.";

}  // namespace

StoreProduct ToStoreProduct(const Offer& offer, const Product& product) {
    StoreProduct sold;
    sold.id = product.id;
    sold.offerId = offer.id;
    sold.source = offer.source;
    sold.sectionIds = product.sections;
    sold.type = product.type;
    // A product without a price keeps the store product's default price and fallback. With one,
    // the SKU serves twice: in the price and as the fallback text.
    if (product.price) {
        sold.price = {product.price->currencies, product.price->sku};
        sold.fallbackPrice = product.price->sku;
    }
    sold.content.currencies = product.content.currencies;
    for (const Item& item : product.content.items) {
        auto& given = sold.content.items.emplace_back();
        given.itemInfoId = item.itemInfoId;
        given.customFields = Engine::DataWriter().Write(item.customFields);
    }
    sold.initialSupply = product.initialSupply;
    sold.supply = product.supply;
    return sold;
}

bool StoreServiceAdapter::HasGame() const {
    // Logs at each call without a game, so callers needn't log it again.
    if (!game) logger.LogError(withoutGame);
    return game != nullptr;
}

ValidateOfferResponse StoreServiceAdapter::ValidateOffer(const Offer& offer) {
    return HasGame() ? game->ValidateOffer(offer) : ValidateOfferResponse{false, withoutGame};
}

std::string StoreServiceAdapter::GetPriceFromSKU(const std::string& sku) {
    return HasGame() ? game->GetPriceFromSKU(sku) : "";
}

// The game isn't asked to sell anything, yet the purchase is refused without one, before the store
// is reached. The request is held by value, so it outlives the wait for the store.
Engine::Task<StartPurchaseResponse> StoreServiceAdapter::StartPurchase(StartPurchaseRequest request) {
    if (!HasGame()) co_return StartPurchaseResponse{false, ErrorType::Fail, withoutGame};
    const auto bought = co_await store.Buy(ToStoreProduct(request.offer, request.product),
                                           {request.product.id, AnalyticsPlacement::Other("liveops-offers")});
    if (bought) co_return StartPurchaseResponse{true};
    // The store's error travels as text with ErrorType::None; Fail marks the lacking game.
    co_return StartPurchaseResponse{false, ErrorType::None, Engine::Describe(bought.error())};
}

}  // namespace VUV::Liveops::PlatformSDK::Store
