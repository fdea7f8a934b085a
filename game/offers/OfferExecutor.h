#pragma once

#include <functional>
#include <map>

#include "liveops/sdk/offers/IOffersGameExecutor.h"

namespace Game {

// What live offers want to know of the game, and its way into the shop.
class OfferExecutor final : public VUV::Liveops::Offers::IOffersGameExecutor {
public:
    using StartPurchaseRequest = VUV::Liveops::Offers::StartPurchaseRequest;
    using StartPurchaseResponse = VUV::Liveops::Offers::StartPurchaseResponse;

    // Sells a product, and ends when the purchase has. The shop puts itself here; without one nothing is
    // sold.
    using Shop = std::function<Engine::Task<StartPurchaseResponse>(StartPurchaseRequest)>;
    static inline Shop shop;

    OfferExecutor();

    VUV::Liveops::Offers::ValidateOfferResponse ValidateOffer(const VUV::Liveops::Offers::Offer&) override {
        return {};
    }
    std::string GetPriceFromSKU(const std::string& sku) override;
    Engine::Task<StartPurchaseResponse> StartPurchase(StartPurchaseRequest request) override;

private:
    std::map<std::string, std::string> prices;
};

}  // namespace Game
