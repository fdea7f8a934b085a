#include <algorithm>
#include <nlohmann/json.hpp>

#include "backend/live/LiveWorld.h"
#include "backend/store/OrderBook.h"
#include "backend/store/Sales.h"
#include "engine/core/Clock.h"
#include "engine/core/Crypto.h"
#include "engine/core/DateText.h"
#include "engine/core/Uuid.h"

namespace Backend {
namespace {

using Engine::Json;
using Live::Content;

constexpr const char* seasonPass = "season_pass";

Engine::DateTime Now() { return Engine::Clock::Current().UtcNow(); }
OrderBook Orders(const Call& call) { return OrderBook(call.database); }

// --- What is sold

Json SubscriptionsOf(const Call& call) {
    Json list = Json::array();
    for (const Row& row : call.database.Run(
             "SELECT sku FROM subscriptions WHERE tenant = ? AND account = ? AND isActive ORDER BY sku",
             {call.player.tenant, call.player.id}))
        list.push_back({{"sku", row[0]}, {"transactionId", row[0]}});
    return list;
}

Answer FetchContent(const Call& call) {
    Json answer = Content::Of(call).store;
    Json& content = answer["storeContent"];
    for (Json& product : content["products"]) {
        const CatalogueProduct& known = *Content::Of(call).catalogue.Find(product["id"]);
        // Though there are many, the player may have had theirs.
        if (Sales::IsSoldOut(call, known, Now())) {
            product["isSupplyLimited"] = true;
            product["supply"] = 0;
        } else if (known.isSupplyLimited) {
            product["supply"] = Sales::SupplyOf(call, known);
        }
    }
    content["subscriptionSkus"] = SubscriptionsOf(call);
    return answer;
}

// --- Before a payment

struct Intention {
    std::string productId, sku;
    static auto Fields() { return Engine::Members<&Intention::productId, &Intention::sku>(); }
};
struct PurchaseWish {
    Intention purchaseIntention;
    static auto Fields() { return Engine::Members<&PurchaseWish::purchaseIntention>(); }
};

// Some offers with a page are on for a few days of each week.
bool IsTimeOver(const Call& call, const CatalogueProduct& product) {
    std::optional<Weekly> weekly = product.weekly;
    for (const Live::OfferPlan& offer : Content::Of(call).offers) {
        if (offer.id == product.offer && offer.weekly) weekly = offer.weekly;
    }
    return weekly && !Sales::SpanOf(*weekly, Now());
}

// Some offers hold what the shop sells as well.
bool IsOffered(const Call& call, const CatalogueProduct& product) {
    return !product.offer.empty() ||
           std::ranges::any_of(Content::Of(call).offers, [&](const Live::OfferPlan& offer) {
               return std::ranges::find(offer.products, product.id) != offer.products.end();
           });
}

// As the catalogue has it now.
Json ContentOf(const Call& call, const std::string& product) {
    const Json& products = Content::Of(call).store["storeContent"]["products"];
    return std::ranges::find(products, Json(product), [](const Json& one) { return one["id"]; })
        ->at("content");
}

// Whoever pays is believed afterwards, also when it is no longer sold: a payment may take days.
template <bool isOffer>
Answer Intend(const Call& call, const PurchaseWish& wish) {
    const Intention& wanted = wish.purchaseIntention;
    const CatalogueProduct* const product = Content::Of(call).catalogue.Find(wanted.productId);
    if (!product || (isOffer ? !IsOffered(call, *product) : !product->offer.empty()))
        return Answer::Error(404, "Nothing like that is sold here");
    if (wanted.sku.empty() || product->sku != wanted.sku)
        return Answer::Error(400, "It isn't sold under this SKU");
    if (IsTimeOver(call, *product)) return Answer::Error(409, "Its time is over");
    if (Sales::IsSoldOut(call, *product, Now())) return Answer::Error(409, "None is left");
    if (product->id == seasonPass && Sales::HasSeasonPass(call, Now()))
        return Answer::Error(409, "The player has this season's pass");
    call.database.Run("INSERT OR REPLACE INTO sold VALUES (?, ?, ?)",
                      {product->sku, product->id, ContentOf(call, product->id).dump()});
    return {};
}

// --- What was paid

// Only who runs these servers, and the game that they belong to, knows the proof.
bool IsFromPayment(const Call& call) {
    const std::string password = call.settings.proof;
    return !password.empty() &&
           call.Header("authorization") == "Basic " + Engine::ToBase64("billing:" + password);
}

struct PaymentNews {
    struct Purchase {
        std::string id, latestSku;
        static auto Fields() { return Engine::Members<&Purchase::id, &Purchase::latestSku>(); }
    };
    struct Request {
        Engine::OrderedMap<std::string, std::string> customGamePayload;
        Purchase purchase;
        static auto Fields() { return Engine::Members<&Request::customGamePayload, &Request::purchase>(); }
    };

    Request purchaseRequest;
    static auto Fields() { return Engine::Members<&PaymentNews::purchaseRequest>(); }
};

struct Sold {
    std::string product;
    Json content;
};

// In the catalogue, or among what players were about to pay for before it went from there.
std::optional<Sold> FindSold(const Call& call, const std::string& sku, const std::string& named) {
    if (const CatalogueProduct* const product = Content::Of(call).catalogue.FindPaid(sku, named))
        return Sold{product->id, ContentOf(call, product->id)};
    const std::vector<Row> before =
        call.database.Run("SELECT content FROM sold WHERE sku = ? AND product = ?", {sku, named});
    return before.empty() ? std::nullopt : std::optional(Sold{named, Engine::ParseJson(before[0][0])});
}

Answer NotePayment(const Call& call, const PaymentNews& news) {
    if (!IsFromPayment(call)) return Answer::Error(401, "Nobody is paid like that");
    const PaymentNews::Purchase& paid = news.purchaseRequest.purchase;
    const auto& payload = news.purchaseRequest.customGamePayload;
    const std::string* const named = payload.Find("__vuderaz_platform_productid");
    std::optional<Sold> sold = FindSold(call, paid.latestSku, named ? *named : "");
    if (!sold || paid.id.empty()) return Answer::Error(404, "Nothing like that is sold here");
    const std::string* const offer = payload.Find("offer_id");
    // The game hears again what it sent along.
    sold->content["metadata"] = Engine::DataWriter().Write(payload);
    Orders(call).Note(call.player, {.id = paid.id,
                                    .product = sold->product,
                                    .offer = offer ? *offer : "",
                                    .isForMoney = true,
                                    .content = sold->content.dump()});
    return {};
}

struct Bought {
    std::string productId, offerId;
    static auto Fields() { return Engine::Members<&Bought::productId, &Bought::offerId>(); }
};

// The game has taken its tickets and given the goods.
Answer NotePurchase(const Call& call, const Bought& bought) {
    const CatalogueProduct* const product = Content::Of(call).catalogue.Find(bought.productId);
    if (!product) return Answer::Error(404, "Nothing like that is sold here");
    if (!product->sku.empty()) return Answer::Error(400, "It costs money");
    const Json content = ContentOf(call, product->id);
    Orders(call).Note(call.player, {.id = Engine::NewUuid(),
                                    .product = product->id,
                                    .offer = bought.offerId,
                                    .content = content.dump(),
                                    .isClaimed = true});
    constexpr int mostRemembered = 100;
    Orders(call).ForgetOld(call.player, mostRemembered);
    return Json{{"content", content}};
}

// --- What is owed

Answer ListPending(const Call& call) {
    Json orders = Json::array();
    for (const OrderBook::Order& order : Orders(call).Unclaimed(call.player)) {
        const CatalogueProduct* const product = Content::Of(call).catalogue.Find(order.product);
        orders.push_back(
            {{"id", order.id},
             {"accountId", call.player.id},
             {"productId", order.product},
             {"claimed", false},
             {"content", Engine::ParseJson(order.content)},
             {"createdAt", Engine::ToIsoText(Engine::DateTime::FromUnix(std::chrono::seconds(order.paidAt)))},
             {"iapOrder",
              {{"transactionId", order.id},
               {"sku", product ? product->sku : ""},
               {"price", product ? product->price : 0},
               {"refundValue", Json::object()},
               {"refunded", false}}}});
    }
    return Json{{"orders", orders}};
}

struct Claim {
    std::string transactionId;
    static auto Fields() { return Engine::Members<&Claim::transactionId>(); }
};

Answer TakeClaim(const Call& call, const Claim& claim) {
    const auto order = Orders(call).Find(call.player, claim.transactionId);
    if (!order) return Answer::Error(404, "This player has no such order");
    Orders(call).Claim(call.player, order->id);
    return Json{{"content", Engine::ParseJson(order->content)}};
}

// --- Subscriptions, which nothing in the game sells. The SKU is their number, too

struct Subscription {
    std::string sku, transactionId;
    static auto Fields() { return Engine::Members<&Subscription::sku, &Subscription::transactionId>(); }
};

Answer Subscribe(const Call& call, const Subscription& wanted) {
    if (wanted.sku.empty()) return Answer::Error(400, "To what?");
    call.database.Run("INSERT OR REPLACE INTO subscriptions VALUES (?, ?, ?, 1)",
                      {call.player.tenant, call.player.id, wanted.sku});
    return call.IsTooMuchIn("subscriptions", "account") ? Answer::Error(429, "Nobody needs so much")
                                                        : Answer();
}

template <bool isActive>
Answer Change(const Call& call, const Subscription& known) {
    const bool isKnown = !call.database
                              .Run("SELECT 1 FROM subscriptions WHERE tenant = ? AND account = ? AND sku = ?",
                                   {call.player.tenant, call.player.id, known.transactionId})
                              .empty();
    if (!isKnown) return Answer::Error(404, "The player has never had that");
    call.database.Run("UPDATE subscriptions SET isActive = ? WHERE tenant = ? AND account = ? AND sku = ?",
                      {isActive ? 1 : 0, call.player.tenant, call.player.id, known.transactionId});
    return {};
}

}  // namespace

// Knows what is for sale, what was paid, and what of that the player doesn't have yet. What they own is the
// game's affair.
Service Store() {
    return {.names = {"store"},
            .tables =
                {OrderBook::table,
                 "sold (sku TEXT, product TEXT, content TEXT, PRIMARY KEY (sku, product)) WITHOUT ROWID",
                 "subscriptions (tenant TEXT, account TEXT, sku TEXT, isActive INTEGER, PRIMARY KEY (tenant, "
                 "account, sku)) WITHOUT ROWID"},
            .operations = {{"GET /v1/store-content", FetchContent},
                           {"POST /v1/purchase-intentions", Intend<false>},
                           {"POST /v1/offers/purchase-intentions", Intend<true>},
                           {"POST /v1/webhooks/purchases", NotePayment, Says::Pages},
                           {"GET /v1/orders/pending", ListPending},
                           {"PUT /v1/orders/iap/claim", TakeClaim},
                           {"POST /v1/products/buy", NotePurchase},
                           {"POST /v1/offers/products/buy", NotePurchase},
                           {"POST /v1/subscriptions", Subscribe},
                           {"POST /v1/subscriptions/renew", Change<true>},
                           {"PUT /v1/subscriptions/end", Change<false>},
                           {"PUT /v1/subscriptions/restore", Change<true>}}};
}

}  // namespace Backend
