#include "platform/store/WebhookNotifier.h"

#include <nlohmann/json.hpp>

#include "engine/core/Format.h"
#include "platform/core/networking/PlatformServiceHosts.h"
#include "platform/store/StoreError.h"

namespace Vuderaz::Platform::Store {
namespace {

Exception Judge(const PlatformAnswer& answer) {
    if (answer.statusCode == 200) return nullptr;
    const std::string message =
        answer.error ? answer.error->message
                     : Engine::Format("Webhook response was {0} instead of 200 OK.", answer.statusCode);
    return Failure({"WebhookNotifierError",
                    message,
                    {{"statusCode", std::to_string(answer.statusCode)}, {"response", answer.rawData}}});
}

}  // namespace

Engine::Task<Result<>> WebhookNotifier::SendNewPurchase(const std::string& transactionId,
                                                        const std::string& sku, const std::string& productId,
                                                        const TextMap& customGameData) const {
    Engine::Json payload = Engine::DataWriter().Write(customGameData);
    payload["__vuderaz_platform_productid"] = productId;
    payload["__vuderaz_platform_accountid"] = game.accountId;
    payload["__vuderaz_platform_tenantid"] = game.TenantId();
    // The times are those of a trial, in which nothing ends.
    const Engine::Json purchase{{"id", transactionId},
                                {"bundleId", game.bundleId},
                                {"latestSku", sku},
                                {"originalSku", sku},
                                {"latestPlayerId", game.accountId},
                                {"originalPlayerId", game.accountId},
                                {"purchaseType", "PURCHASE_TYPE_PRODUCT"},
                                {"environment", "ENVIRONMENT_SANDBOX"},
                                {"store", "STORE_APPLE"},
                                {"isTrialPeriod", false},
                                {"purchaseTime", "2023-04-28T13:22:39Z"},
                                {"cancellationTime", "1970-01-01T00:00:00Z"},
                                {"expirationTime", "1970-01-01T00:00:00Z"}};
    const Engine::Json body{
        {"purchaseRequest",
         {{"customGamePayload", payload}, {"purchase", purchase}, {"eventType", "EVENT_TYPE_NEW_PURCHASE"}}}};
    const std::string host = "https://" + std::string(PlatformServiceHosts::StoreHost) + ":8002";
    return ServiceClient(networking, host, Judge)
        .Ask({.route = "POST /v1/webhooks/purchases",
              .body = ToJson(body),
              .headers = BasicCredentials(login, password),
              .options = PlatformNetworkingOptions{.requestTimeout = std::chrono::seconds(10)}});
}

}  // namespace Vuderaz::Platform::Store
