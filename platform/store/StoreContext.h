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

// The same content, with the purchase that it comes from.
inline Content EnrichContentWithPurchase(Content content, const IapOrder* order = nullptr) {
    content.identification =
        order ? ContentIdentification{order->id, order->transactionId} : ContentIdentification();
    return content;
}

}  // namespace Vuderaz::Platform::Store
