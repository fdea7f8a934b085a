#pragma once

#include <optional>
#include <string>

#include "liveops/sdk/core/LiveopsLogger.h"
#include "liveops/sdk/offers/Offer.h"

namespace VUV::Liveops::Offers {

// Remembers on this device how many of a product are left, so that a purchase counts before the service has
// heard of it. Each product has a file of its own.
class OffersDataSynchronizer {
public:
    explicit OffersDataSynchronizer(LiveopsLogger logger) : logger(std::move(logger)) {}

    void Save(const Product& product) const;
    // Another player begins on this device.
    static void ForgetAll();
    // None when nobody knows.
    std::optional<int> LoadSupply(const std::string& productId) const;

private:
    LiveopsLogger logger;
};

}  // namespace VUV::Liveops::Offers
