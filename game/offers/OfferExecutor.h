#pragma once

#include "liveops/sdk/offers/IOffersGameExecutor.h"

namespace Game {

// What live offers want to know of the game, and their way into its shop.
class OfferExecutor final : public VUV::Liveops::Offers::IOffersGameExecutor {
public:
    using StartPurchaseRequest = VUV::Liveops::Offers::StartPurchaseRequest;
    using StartPurchaseResponse = VUV::Liveops::Offers::StartPurchaseResponse;

    VUV::Liveops::Offers::ValidateOfferResponse ValidateOffer(const VUV::Liveops::Offers::Offer&) override {
        return {};
    }
    std::string GetPriceFromSKU(const std::string& sku) override;
    // Ends when the player has been told how it went.
    Engine::Task<StartPurchaseResponse> StartPurchase(StartPurchaseRequest request) override;
};

}  // namespace Game
