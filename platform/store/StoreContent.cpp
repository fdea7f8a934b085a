/*
 * Reads what the service tells of products and orders, and answers simple questions about them.
 * Strictness is graded: a missing list fails the whole content, a faulty product is left out and
 * noted in faults, and an optional member that is missing or null keeps its default. SKUs are read
 * before products, which look up their fallback price among them. Orders are sorted by how they
 * were paid.
 */
#include "platform/store/StoreContent.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/core/Clock.h"
#include "engine/data/TolerantList.h"

namespace Vuderaz::Platform::Store {
namespace {

using Engine::DataError;
using Engine::DataReader;
using Engine::Json;

// Complains only of a member that is missing. One that is null is returned, and it is up to the
// reader of the value whether that will do.
const Json& Need(const Json& json, const char* member) {
    const auto found = json.find(member);
    if (found == json.end()) throw DataError(std::string(member) + " is missing");
    return *found;
}

template <class T>
void Take(const Json& json, const char* member, T& value) {
    // Missing and null are the same here: the value keeps what it held before the call.
    const auto found = json.find(member);
    if (found == json.end() || found->is_null()) return;
    DataReader::Within(member, [&] { DataReader().Read(*found, value); });
}

template <class T>
T TakeNeeded(const Json& json, const char* member) {
    T value{};
    DataReader::Within(member, [&] { DataReader().Read(Need(json, member), value); });
    return value;
}

// Seldom, and only the game's own thread has the clock that knows the device's zone.
void TakeTime(const Json& json, const char* member, std::optional<Engine::DateTime>& time) {
    // A time that isn't UTC is converted at once, so that later comparisons needn't care for its
    // kind.
    Take(json, member, time);
    if (time && time->kind != Engine::DateTimeKind::Utc) time = Engine::Clock::Current().ToUtc(*time);
}

// Needs content.productSkus to be filled already; otherwise no product would get its fallback
// price. A product that fails any check throws and is never half added.
Product ReadProduct(const Json& json, const StoreContent& content, const Json& subscriptionSkus) {
    Product product;
    product.id = TakeNeeded<std::string>(json, "id");
    product.price = TakeNeeded<Price>(json, "price");
    product.content = TakeNeeded<Content>(json, "content");
    Take(json, "type", product.type);
    Take(json, "sectionIds", product.sectionIds);
    Take(json, "metadata", product.metadata);
    Take(json, "isSupplyLimited", product.isSupplyLimited);
    Take(json, "initialSupply", product.initialSupply);
    Take(json, "supply", product.supply);
    Take(json, "isTimeLimited", product.isTimeLimited);
    TakeTime(json, "availabilityStartTime", product.availabilityStart);
    TakeTime(json, "availabilityEndTime", product.availabilityEnd);

    // One positive amount is enough. Prices of {"gold": 0, "gems": 5} pass, while {"gold": 0}
    // alone is refused. What is sold for money isn't checked for an amount here.
    const auto isPaid = [](const auto& price) { return price.second > 0; };
    DataReader::Expect(!product.id.empty(), "it has no id");
    DataReader::Expect(product.IsIap() || std::ranges::any_of(product.price.currencies, isPaid),
                       "it costs nothing");
    if (const ProductSku* sku = content.FindSku(product.price.sku))
        product.fallbackPrice = sku->fallbackPrice;
    // The check for an object comes before value(), which throws on anything else. An entry
    // without "sku" yields null, which equals no string.
    product.isSubscription = std::ranges::any_of(subscriptionSkus, [&](const Json& known) {
        // Who lists something else there sells all the same.
        return product.IsIap() && known.is_object() && known.value("sku", Json()) == product.price.sku;
    });
    return product;
}

// Lets a single list hold both kinds of order while it is read. The kind is needed only until they
// are sorted into PendingOrders.
struct ToldOrder : IapOrder {
    enum class Kind { Unknown, Iap, Metagame } kind = Kind::Unknown;
};

void ReadFrom(const Json& told, ToldOrder& order) {
    Take(told, "id", order.id);
    Take(told, "productId", order.productId);
    Take(told, "claimed", order.isClaimed);
    // An "iapOrder" that is null or no object doesn't count, so an order with "iapOrder": null and
    // a "metagameOrder" is taken as the latter. With neither it stays Unknown.
    if (const auto payment = told.find("iapOrder"); payment != told.end() && payment->is_object()) {
        order.kind = ToldOrder::Kind::Iap;
        Take(*payment, "transactionId", order.transactionId);
        Take(*payment, "sku", order.sku);
        Take(told, "content", order.content);
    } else if (told.contains("metagameOrder")) {
        order.kind = ToldOrder::Kind::Metagame;
    }
}

}  // namespace

bool Product::IsIn(std::string_view section) const {
    return std::ranges::find(sectionIds, section) != sectionIds.end();
}

std::string Product::Told(const char* key) const {
    const auto found = metadata.find(key);
    // A missing key and a value that isn't text both give an empty string; a number isn't
    // converted.
    return found != metadata.end() && found->is_string() ? found->get<std::string>() : "";
}

bool Product::IsOnSale(Engine::DateTime now) const {
    // Supply matters only where it is limited. The start belongs to the time of sale and the end
    // doesn't: with an end of 12:00, it is over at 12:00 sharp. A bound that is missing leaves
    // that side open.
    if (isSupplyLimited && supply <= 0) return false;
    return !isTimeLimited || ((!availabilityStart || *availabilityStart <= now) &&
                              (!availabilityEnd || now < *availabilityEnd));
}

// The pointer leads into products, so it holds only until the content is replaced. Of two products
// with the same id, the first is found.
const Product* StoreContent::Find(std::string_view productId) const {
    const auto found = std::ranges::find(products, productId, &Product::id);
    return found == products.end() ? nullptr : &*found;
}

const ProductSku* StoreContent::FindSku(std::string_view sku) const {
    const auto found = std::ranges::find(productSkus, sku, &ProductSku::sku);
    return found == productSkus.end() ? nullptr : &*found;
}

void ReadFrom(const Json& json, ReadContent& read) {
    const Json& told = Need(json, "storeContent");
    StoreContent& content = read.content;
    content.productSkus = TakeNeeded<Engine::TolerantList<ProductSku>>(told, "productSkus");
    content.sections = TakeNeeded<Engine::TolerantList<Section>>(told, "sections");
    content.refundConversion = TakeNeeded<RefundConversion>(told, "refundConversion");
    // May be missing, unlike the lists around it; then no product is a subscription.
    const Json subscriptionSkus = told.value("subscriptionSkus", Json::array());
    for (const Json& product : Need(told, "products")) {
        try {
            // The order of the handlers matters: std::logic_error is itself a std::exception, so
            // it has to be caught first to get out of the loop.
            content.products.push_back(ReadProduct(product, content, subscriptionSkus));
        } catch (const std::logic_error&) {
            throw;  // this thread knows no local time, and somebody else reads it again
        } catch (const std::exception& fault) {
            // The id is written as JSON, so it can be shown even if it is of the wrong type; text
            // keeps its quotes.
            const bool hasId = product.is_object() && product.contains("id");
            read.faults.push_back((hasId ? product["id"].dump() : "one without a name") + ": " +
                                  fault.what());
        }
    }
}

std::vector<Order> PendingOrders::All() const {
    // Orders paid with money come first, then those paid with currencies of the game, each group
    // in the order the service told them.
    std::vector<Order> all(iapOrders.begin(), iapOrders.end());
    all.insert(all.end(), metagameOrders.begin(), metagameOrders.end());
    return all;
}

void ReadFrom(const Json& json, PendingOrders& orders) {
    // What was paid is handed over, whatever another order looks like.
    for (ToldOrder& order : TakeNeeded<Engine::TolerantList<ToldOrder>>(json, "orders")) {
        // Orders of an Unknown kind are dropped without a word, as nothing here could hand them
        // over.
        if (order.kind == ToldOrder::Kind::Iap)
            orders.iapOrders.push_back(std::move(order));
        else if (order.kind == ToldOrder::Kind::Metagame)
            orders.metagameOrders.push_back(std::move(order));
    }
}

}  // namespace Vuderaz::Platform::Store
