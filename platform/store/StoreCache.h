#pragma once

#include <map>
#include <string>

#include "platform/core/logging/PlatformLogger.h"
#include "platform/store/StoreContent.h"

namespace Vuderaz::Platform::Store {

// What the store knew last: what it sells, what it owes the player, and what the phone's payment asks for it.
class StoreCache {
public:
    explicit StoreCache(PlatformLogger logger) : logger(std::move(logger)) {}

    const StoreContent& Content() const { return content; }
    void SetContent(StoreContent newContent);
    void SetLocalizedPrices(std::map<std::string, LocalizedPrice> newPrices);

    // One fewer is left, until the service says how many there are.
    void DecreaseProductSupply(const std::string& productId);

    PendingOrders pendingOrders;

private:
    void LayPrices();

    PlatformLogger logger;
    StoreContent content;
    std::map<std::string, LocalizedPrice> localizedPrices;
};

}  // namespace Vuderaz::Platform::Store
