/*
 * Guards the sale of limited products with a count kept on the device. Before an offer is
 * validated or bought, the stored counts of its products are looked up until one turns out to be
 * sold out, and the game's executor is asked only when none is. A purchase that succeeds lowers
 * the stored count, which the next check then reads.
 */
#include "liveops/sdk/offers/OffersManager.h"

#include <algorithm>

#include "platform/store/StoreContent.h"

namespace VUV::Liveops::Offers {

OffersManager::OffersManager(LiveopsLogger logger, IOffersGameExecutor& executor)
    : logger(logger),
      executor(executor),
      synchronizer(logger) {}

bool OffersManager::IsSupplyAvailable(const Offer& offer) const {
    return std::ranges::all_of(offer.products, [this](const Product& product) {
        std::optional<int> supply = synchronizer.LoadSupply(product.id);
        // A product without a stored count starts with the one its offer brings; from then on the
        // stored one decides.
        if (!supply) {
            synchronizer.Save(product);
            supply = product.supply;
        }
        if (!product.IsLimited() || *supply > 0) return true;
        logger.LogInfo("OffersManager: {product} is out of stock", product.id);
        return false;
    });
}

ValidateOfferResponse OffersManager::ValidateOffer(const Offer& offer) const {
    if (!IsSupplyAvailable(offer)) {
        return {false, "OffersManager: ValidateOffers: Offer supply not available"};
    }
    return executor.ValidateOffer(offer);
}

// The module may be gone when the purchase ends. What was bought counts all the same.
Engine::Task<StartPurchaseResponse> OffersManager::BuyOffer(std::shared_ptr<Offer> offer,
                                                            std::size_t place) const {
    // These copies live in the coroutine, so nothing after the await reads a member of the
    // manager.
    const LiveopsLogger logger = this->logger;
    const OffersDataSynchronizer synchronizer = this->synchronizer;
    if (!IsSupplyAvailable(*offer)) {
        const std::string problem = "OffersManager: BuyOffer: Offer supply not available";
        logger.LogError(problem);
        co_return StartPurchaseResponse{false, ErrorType::Fail, problem};
    }
    offer->source = Vuderaz::Platform::Store::Product::liveOffers;
    const Engine::Task<StartPurchaseResponse> buying =
        executor.StartPurchase({*offer, offer->products.at(place)});
    StartPurchaseResponse response = co_await buying;

    Product& product = offer->products.at(place);
    if (response.success && product.IsLimited()) {
        // A stored count above zero is the base, otherwise the product's own: 3 stored saves 2,
        // while none stored and a supply of 5 saves 4.
        const int known = synchronizer.LoadSupply(product.id).value_or(0);
        product.supply = (known > 0 ? known : product.supply) - 1;
        synchronizer.Save(product);
    }
    logger.LogInfo("OffersManager: BuyOffer Success:{0} OfferId: {1}", response.success ? "True" : "False",
                   product.id);
    co_return response;
}

}  // namespace VUV::Liveops::Offers
