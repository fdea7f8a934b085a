#pragma once

#include <string>

#include "engine/async/Task.h"
#include "liveops/sdk/offers/Offer.h"

namespace VUV::Liveops::Offers {

// By what an offer is no good, if by anything.
struct ValidateOfferResponse {
    bool valid = true;
    std::string reason;
};

enum class ErrorType { None, Cancel, Fail, Pending, ProductAlreadyOwned };

struct StartPurchaseRequest {
    Offer offer;
    Product product;
};

struct StartPurchaseResponse {
    bool success = false;
    ErrorType errorType = ErrorType::None;
    std::string errorMessage;
};

// What offers need of the game that shows them, and of its shop.
class IOffersGameExecutor {
public:
    virtual ~IOffersGameExecutor() = default;

    // By the game's own rules.
    virtual ValidateOfferResponse ValidateOffer(const Offer& offer) = 0;
    // As the shop shows it: "$4.99". Empty when it doesn't sell that.
    virtual std::string GetPriceFromSKU(const std::string& sku) = 0;
    // Ends once, when the purchase has.
    virtual Engine::Task<StartPurchaseResponse> StartPurchase(StartPurchaseRequest request) = 0;
};

}  // namespace VUV::Liveops::Offers
