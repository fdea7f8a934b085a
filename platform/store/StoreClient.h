#pragma once

#include "platform/core/networking/ServiceClient.h"
#include "platform/store/StoreContent.h"

namespace Vuderaz::Platform::Store {

// All that the store service can be asked. What it refuses, or answers so that nobody can read it, is a
// `StoreError` of the code "ResponseError".
class StoreClient {
public:
    StoreClient(IPlatformNetworking& networking, ServiceClient::Gate gate);

    using Patience = std::optional<PlatformNetworkingOptions>;
    Engine::Task<Result<ReadContent>> RequestStoreContent(Patience patience = {}) const;
    Engine::Task<Result<PendingOrders>> RequestPendingOrders() const;
    // Before anything is paid. Those of live offers have a way of their own, here and below.
    Engine::Task<Result<>> IntentToBuy(const Product& product) const;
    // What the player has paid with currencies of the game, and has already.
    Engine::Task<Result<Content>> BuyProduct(const Product& product, TextMap customMetadata) const;
    Engine::Task<Result<Content>> ClaimProductOrder(const IapOrder& order) const;

    // --- For developers: a subscription begins, goes on, ends, and is there again

    Engine::Task<Result<>> Subscribe(const std::string& sku) const;
    Engine::Task<Result<>> RenewSubscription(const std::string& transactionId) const;
    Engine::Task<Result<>> EndSubscription(const std::string& transactionId) const;
    Engine::Task<Result<>> RestoreSubscription(const std::string& transactionId) const;

private:
    ServiceClient service;
};

// What callers are told of a failed answer. With "statusCode", "response" and, where it didn't read,
// "deserializationException".
Exception JudgeStoreAnswer(const PlatformAnswer& answer);

}  // namespace Vuderaz::Platform::Store
