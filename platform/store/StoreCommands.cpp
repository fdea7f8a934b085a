/*
 * Gives developers commands for the store and for the desktop's payment. AddStoreCommands
 * registers them in two groups, "store" and "billing", and each command calls the running services
 * and turns the result into JSON or an error. Requests whose refusal needs explaining go through
 * ToldWhy, which digs the service's message out of the StoreError.
 */
#include <nlohmann/json.hpp>

#include "platform/purchases/DesktopBilling.h"
#include "platform/store/Store.h"
#include "platform/store/StoreError.h"
#include "platform/tools/ServiceCommands.h"

namespace Vuderaz::Platform {
namespace {

using Engine::Json;
using Engine::Task;
using Outcome = ServiceCommands::Outcome;

// The price is the shown text for what costs money, and otherwise the amounts by currency. A
// supply of null means that it isn't limited, so it can't be mistaken for 0, which is sold out.
Json Describe(const Store::Product& product) {
    return {{"id", product.id},
            {"price", product.IsIap() ? Json(product.ShownPrice())
                                      : Engine::DataWriter().Write(product.price.currencies)},
            {"supply", product.isSupplyLimited ? Json(product.supply) : Json()},
            {"sections", product.sectionIds}};
}

Outcome ShowContent(Store::Store& store) {
    Store::Store* const kept = &store;
    // Before the start there is nothing to refresh, so the store is initialized instead. If then
    // only the payment fails, this command reports that error, but the next call finds the store
    // initialized and refreshes.
    const Task<Result<>> fetching = kept->IsInitialized() ? kept->RequestStoreContent() : kept->Initialize();
    if (const Result<> fetched = co_await fetching; !fetched) co_return fetched.error();
    Json products = Json::array();
    // The pointer isn't null here: both ways above succeed only when the store is initialized.
    for (const Store::Product& product : kept->GetStoreContent()->products)
        products.push_back(Describe(product));
    co_return Json{{"products", products}};
}

Outcome ShowPending(Store::Store& store) {
    // Asks the service anew and doesn't show the cached orders. Nothing is claimed by looking.
    const Result<std::vector<Store::Order>> orders = co_await store.RequestPendingOrders();
    if (!orders) co_return orders.error();
    Json list = Json::array();
    for (const Store::Order& order : *orders)
        list.push_back({{"id", order.id}, {"product", order.productId}});
    co_return Json{{"orders", list}};
}

// The one member of a refused answer that is of interest here.
struct Refusal {
    std::string message;
    static auto Fields() { return Engine::Members<&Refusal::message>(); }
};

// Of a refusal the store's errors tell only that there was one. Why, the service says in its answer.
template <class T>
Outcome ToldWhy(Task<Result<T>> asking) {
    const Result<Json> answer = co_await Told(std::move(asking));
    const auto* const failure = Engine::ErrorAs<Store::StoreError>(answer.error());
    // JudgeStoreAnswer puts the service's raw answer under "response". Errors that never reached
    // the service, such as NotInitialized, don't have it.
    const std::string* const response = failure ? failure->error.metadata.Find("response") : nullptr;
    // With no response, "{}" yields no message, and the answer goes back as it was. So does a
    // success, or a response that can't be read. A response of {"message": "Sold out"} becomes the
    // error "Sold out".
    const Result<Refusal> refusal = FromJson<Refusal>(response ? *response : "{}");
    if (refusal && !refusal->message.empty()) co_return Engine::MakeError(refusal->message);
    co_return answer;
}

Json PriceOf(const Store::Store& store, const std::string& sku) {
    const Store::StoreContent* const content = store.GetStoreContent();
    // Before the start there is no content, so each SKU counts as unknown then. The exception
    // leaves the command before Told is reached.
    const Store::ProductSku* const known = content ? content->FindSku(sku) : nullptr;
    if (!known) throw std::invalid_argument("Nobody sells that: " + sku);
    return {{"dollars", Engine::DataWriter().Write(known->referencePrice)},
            {"fallback", known->fallbackPrice}};
}

}  // namespace

void AddStoreCommands(ServiceCommands& commands, VuderazPlatform& platform) {
    auto* const store = platform.Find<Store::Store>();
    auto* const billing = platform.Find<Purchases::DesktopBilling>();
    // The commands need both the store and the desktop's payment. On a platform without one of
    // them, neither group is added.
    if (!store || !billing) return;
    auto* const purchases = platform.Find<Purchases::Purchases>();
    // Makes a command of a StoreClient method that takes one string: the first word after the
    // command is passed to it. The store's pointer is captured by value, because the commands
    // outlive this function.
    const auto asks = [store](const char* usage, auto question) {
        return ServiceCommands::Operation{usage, [store, question](const Words& words) {
                                              return ToldWhy((store->Client().*question)(words.Text(0)));
                                          }};
    };
    using Client = Store::StoreClient;
    // Of the commands here, "buy" takes the store's whole path of a purchase, while the
    // subscription ones speak to the service directly, past the store's checks and cache.
    commands.Add("store",
                 {{"content", [=](const Words&) { return ShowContent(*store); }},
                  {"price SKU", [=](const Words& words) { return Told(PriceOf(*store, words.Text(0))); }},
                  {"pending", [=](const Words&) { return ShowPending(*store); }},
                  {"buy PRODUCT", [=](const Words& words) { return ToldWhy(store->Buy({words.Text(0)})); }},
                  asks("subscribe SKU", &Client::Subscribe),
                  asks("renew NUMBER", &Client::RenewSubscription),
                  asks("end NUMBER", &Client::EndSubscription),
                  asks("restore NUMBER", &Client::RestoreSubscription),
                  {"notify NUMBER SKU", [=](const Words& words) {
                       return ToldWhy(billing->Notifier().SendNewPurchase(words.Text(0), words.Text(1),
                                                                          words.Text(1), {}));
                   }}});
    commands.Add(
        "billing",
        {{"products", [=](const Words&) { return Told(purchases->RequestProducts()); }},
         {"owned", [=](const Words&) { return Told(purchases->RestorePurchases()); }},
         {"next pay|cancel|fail|pending|silent",
          [=](const Words& words) {
              using Next = Purchases::DesktopBilling::Outcome;
              // Words are typed in lower case and the enum's names begin with a capital, so "pay"
              // is looked up as "Pay". An unknown word throws and leaves the earlier choice in
              // place.
              const auto outcome = Engine::ValueNamed<Next>(Engine::ToFirstUpper(words.Text(0)));
              if (!outcome)
                  throw std::invalid_argument("Nothing like that comes of a payment: " + words.Text(0));
              billing->next = *outcome;
              return Done();
          }},
         {"complete", [=](const Words&) { return DoneIf(billing->Complete(), "No payment is pending"); }}});
}

}  // namespace Vuderaz::Platform
