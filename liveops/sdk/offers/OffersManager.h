#pragma once

#include "liveops/sdk/offers/IOffersGameExecutor.h"
#include "liveops/sdk/offers/OffersDataSynchronizer.h"

namespace VUV::Liveops::Offers {

// Stands between offers and the game: what is sold out is neither shown nor bought.
class OffersManager {
public:
    OffersManager(LiveopsLogger logger, IOffersGameExecutor& executor);

    ValidateOfferResponse ValidateOffer(const Offer& offer) const;
    // The product is one of the offer's. One that was bought is one less.
    Engine::Task<StartPurchaseResponse> BuyOffer(std::shared_ptr<Offer> offer, std::size_t product) const;
    // As the service knows it now.
    void Remember(const Product& product) const { synchronizer.Save(product); }

private:
    bool IsSupplyAvailable(const Offer& offer) const;

    LiveopsLogger logger;
    IOffersGameExecutor& executor;
    OffersDataSynchronizer synchronizer;
};

}  // namespace VUV::Liveops::Offers
