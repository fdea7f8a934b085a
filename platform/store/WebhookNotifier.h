#pragma once

#include "platform/core/PlatformIdentity.h"
#include "platform/core/networking/ServiceClient.h"

namespace Vuderaz::Platform::Store {

// Tells the store service that something was paid, as a phone's own store would. The service believes who
// knows its password.
class WebhookNotifier {
public:
    WebhookNotifier(IPlatformNetworking& networking, const PlatformIdentity& game)
        : networking(networking),
          game(game) {}

    // What is refused is a `StoreError` of the code "WebhookNotifierError", with the status.
    Engine::Task<Result<>> SendNewPurchase(const std::string& transactionId, const std::string& sku,
                                           const std::string& productId, const TextMap& customGameData) const;

    static constexpr const char* login = "billing";
    std::string password;

private:
    IPlatformNetworking& networking;
    const PlatformIdentity& game;
};

}  // namespace Vuderaz::Platform::Store
