/*
 * Turns the store's questions into requests to the store service and its answers into typed
 * results. Each method builds a route and, where needed, a JSON body, and hands them to service,
 * which judges answers with JudgeStoreAnswer. Products of live offers go to routes of their own
 * and carry offerId and source besides the product's id. Nothing is kept here between calls.
 */
#include "platform/store/StoreClient.h"

#include <nlohmann/json.hpp>

#include "platform/core/networking/PlatformServiceHosts.h"
#include "platform/store/StoreError.h"

namespace Vuderaz::Platform::Store {
namespace {

using Engine::Json;
using Engine::Task;

// The service wraps the goods in an object with a content member; Mapped takes them out, so
// callers see plain Content.
struct ContentAnswer {
    Content content;
    static auto Fields() { return Engine::Members<&ContentAnswer::content>(); }
};

// The player looks on until there is an answer. What it would have told is found out later: see pending
// orders.
constexpr PlatformNetworkingOptions whilePlayersWait{.requestTimeout = std::chrono::seconds(10)};

// An offer without an id still sends the member, with the value ContentIdentification::undefined
// in place of an empty string.
std::string OfferOf(const Product& product) {
    return product.offerId.empty() ? ContentIdentification::undefined : product.offerId;
}

}  // namespace

Exception JudgeStoreAnswer(const PlatformAnswer& answer) {
    // Null means that the answer is good. An answer counts as failed if the service reported an
    // error or if its data couldn't be read, even when the request itself went through.
    if (!answer.error && !answer.deserializationException) return nullptr;
    TextMap metadata{{"statusCode", std::to_string(answer.statusCode)}, {"response", answer.rawData}};
    if (answer.deserializationException)
        metadata.Set("deserializationException", Engine::Describe(answer.deserializationException));
    // The service's own message wins where there is one. The raw answer stays in the metadata
    // under "response", which the developer commands read to tell why something was refused.
    return Failure({Errors::responseError, answer.error ? answer.error->message : "The answer can't be read",
                    std::move(metadata)});
}

StoreClient::StoreClient(IPlatformNetworking& networking, ServiceClient::Gate gate)
    : service(networking, PlatformServiceHosts::StoreHost, JudgeStoreAnswer, std::move(gate)) {}

Task<Result<ReadContent>> StoreClient::RequestStoreContent(Patience patience) const {
    return service.Ask<ReadContent>({.route = "GET /v1/store-content", .options = patience});
}

Task<Result<PendingOrders>> StoreClient::RequestPendingOrders() const {
    return service.Ask<PendingOrders>({.route = "GET /v1/orders/pending"});
}

Task<Result<>> StoreClient::IntentToBuy(const Product& product) const {
    // The intention has the same shape on both routes. An offer adds its two members beside it,
    // not inside it.
    Json body{{"purchaseIntention", {{"productId", product.id}, {"sku", product.price.sku}}}};
    if (!product.IsOffer())
        return service.Ask(
            {.route = "POST /v1/purchase-intentions", .body = ToJson(body), .options = whilePlayersWait});
    body["offerId"] = OfferOf(product);
    body["source"] = product.source;
    return service.Ask(
        {.route = "POST /v1/offers/purchase-intentions", .body = ToJson(body), .options = whilePlayersWait});
}

Task<Result<Content>> StoreClient::BuyProduct(const Product& product, TextMap customMetadata) const {
    // The copy of the metadata is this method's own, so the caller's isn't changed. A value that
    // the caller had put under this key is replaced by the product's id.
    if (!product.IsOffer()) customMetadata.Set("__vuderaz_platform_productid", product.id);
    Json body{{"productId", product.id}};
    if (product.IsOffer()) {
        body["offerId"] = OfferOf(product);
        body["source"] = product.source;
    }
    body["customMetadata"] = Engine::DataWriter().Write(customMetadata);
    return Mapped(service.Ask<ContentAnswer>(
                      {.route = product.IsOffer() ? "POST /v1/offers/products/buy" : "POST /v1/products/buy",
                       .body = ToJson(body),
                       .options = whilePlayersWait}),
                  &ContentAnswer::content);
}

// Names the payment by its transactionId, and the product that it was for; the answer holds the
// goods.
Task<Result<Content>> StoreClient::ClaimProductOrder(const IapOrder& order) const {
    const Json body{{"transactionId", order.transactionId}, {"productId", order.productId}};
    return Mapped(
        service.Ask<ContentAnswer>(
            {.route = "PUT /v1/orders/iap/claim", .body = ToJson(body), .options = whilePlayersWait}),
        &ContentAnswer::content);
}

Task<Result<>> StoreClient::Subscribe(const std::string& sku) const {
    // These four send no options of their own, so the ten seconds of whilePlayersWait don't apply
    // to them.
    return service.Ask({.route = "POST /v1/subscriptions", .body = ToJson(Json{{"sku", sku}})});
}

Task<Result<>> StoreClient::RenewSubscription(const std::string& id) const {
    return service.Ask(
        {.route = "POST /v1/subscriptions/renew", .body = ToJson(Json{{"transactionId", id}})});
}

Task<Result<>> StoreClient::EndSubscription(const std::string& id) const {
    return service.Ask({.route = "PUT /v1/subscriptions/end", .body = ToJson(Json{{"transactionId", id}})});
}

Task<Result<>> StoreClient::RestoreSubscription(const std::string& id) const {
    return service.Ask(
        {.route = "PUT /v1/subscriptions/restore", .body = ToJson(Json{{"transactionId", id}})});
}

}  // namespace Vuderaz::Platform::Store
