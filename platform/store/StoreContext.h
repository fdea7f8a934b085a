#pragma once

#include "platform/core/logging/PlatformLogger.h"
#include "platform/store/AnalyticsSender.h"
#include "platform/store/StoreCache.h"
#include "platform/store/StoreClient.h"
#include "platform/store/StoreOptions.h"

namespace Vuderaz::Platform::Store {

// What all parts of the store work with.
struct StoreContext {
    StoreClient client;
    AnalyticsSender analytics;
    PlatformLogger logger;
    // The game's side, complete.
    StoreOptions game;
    StoreCache cache{logger};
};

// Goes with a payment, which may take days: the service may have something else under that name by then.
constexpr const char* soldContent = "__vuderaz_platform_content";

// The same content, with the payment that it comes from.
inline Content EnrichContentWithPurchase(Content content, const IapOrder& order) {
    content.identification.orderIdentifier = order.id;
    content.identification.transactionIdentifier = order.transactionId;
    return content;
}

}  // namespace Vuderaz::Platform::Store
