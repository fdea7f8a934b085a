#pragma once

#include <memory>

#include "liveops/sdk/core/LiveopsLogger.h"
#include "liveops/sdk/offers/IOffersGameExecutor.h"
#include "platform/store/Store.h"

namespace VUV::Liveops::PlatformSDK::Store {

using StoreProduct = Vuderaz::Platform::Store::Product;

// An offer's product as the platform's store sells it.
StoreProduct ToStoreProduct(const Offers::Offer& offer, const Offers::Product& product);

// For a game whose offers go to the platform's store without a shop in between. All else is still asked of
// the game.
class StoreServiceAdapter final : public Offers::IOffersGameExecutor {
public:
    StoreServiceAdapter(Vuderaz::Platform::Store::Store& store, LiveopsLogger logger,
                        std::shared_ptr<IOffersGameExecutor> game)
        : store(store),
          logger(std::move(logger)),
          game(std::move(game)) {}

    Offers::ValidateOfferResponse ValidateOffer(const Offers::Offer& offer) override;
    std::string GetPriceFromSKU(const std::string& sku) override;
    Engine::Task<Offers::StartPurchaseResponse> StartPurchase(Offers::StartPurchaseRequest request) override;

private:
    bool HasGame() const;

    Vuderaz::Platform::Store::Store& store;
    LiveopsLogger logger;
    std::shared_ptr<IOffersGameExecutor> game;
};

}  // namespace VUV::Liveops::PlatformSDK::Store
