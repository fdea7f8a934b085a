/*
 * Gives live offers their prices and carries their purchases into the game's shop. A request
 * becomes a store product, goes through the common purchase flow, and comes back as a response
 * made from its result.
 */
#include "game/offers/OfferExecutor.h"

#include "engine/core/Journal.h"
#include "game/store/Shop.h"
#include "game/store/StoreControlBase.h"
#include "liveops/sdk/store/StoreServiceAdapter.h"

namespace Game {
namespace {

using VUV::Liveops::Offers::ErrorType;
using VUV::Liveops::PlatformSDK::Store::ToStoreProduct;

ErrorType ErrorOf(PurchaseResult result) {
    switch (result) {
        case PurchaseResult::Done: return ErrorType::None;
        case PurchaseResult::Canceled: return ErrorType::Cancel;
        case PurchaseResult::Pending: return ErrorType::Pending;
        // Results without a case of their own count as failures.
        default: return ErrorType::Fail;
    }
}

}  // namespace

std::string OfferExecutor::GetPriceFromSKU(const std::string& sku) {
    std::string price = Shop::Instance().GetPriceFromSKU(sku);
    if (!price.empty()) return price;
    Engine::LogError("[Offer Executor] Could not retrieve SKU info: " + sku);
    return "$99.99";
}

Engine::Task<OfferExecutor::StartPurchaseResponse> OfferExecutor::StartPurchase(
    StartPurchaseRequest request) {
    // Some buy what stands in the shop for everybody: a spin of a wheel comes along with it.
    const bool isOffer = !request.offer.id.empty();
    std::optional<Shop::Product> sold = Shop::Instance().FindOffered(request.product.id, request.offer.id);
    // What the shop finds comes first. Only a request with an offer id can be built from its own
    // data; without one, a product unknown to the shop ends in Fail below.
    if (!sold && isOffer) sold = ToStoreProduct(request.offer, request.product);
    if (!sold) co_return StartPurchaseResponse{false, ErrorType::Fail, "The shop doesn't have it"};
    StoreProduct product(std::move(*sold));
    if (isOffer) product.offerKey = request.offer.id;
    const PurchaseResult result = co_await StoreControlBase::Buy(std::move(product), "Slot-Offers");
    // Only Done is a success: a pending purchase answers false, with Pending as its error.
    co_return StartPurchaseResponse{result == PurchaseResult::Done, ErrorOf(result),
                                    std::string(Engine::NameOf(result))};
}

}  // namespace Game
