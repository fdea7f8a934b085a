/*
 * Turns the shop's JSON document into a list of products and finds them again by id or by SKU. The
 * constructor reads each product and then checks it against the document's sections and SKUs and
 * against the known awards, so a finished catalogue holds only what has passed. Whatever is wrong
 * leaves it as an Engine::DataError, those of the JSON library included. Find and FindPaid give
 * pointers into the catalogue's own list, which hold as long as it does.
 */
#include "backend/live/Catalogue.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "rules/Goods.h"

namespace Backend {
namespace {

using Engine::Json;

// What is read with at() must be there, or it throws and the constructor names the product's
// place. What is read with value() may be left out.
CatalogueProduct ReadProduct(const Json& json) {
    CatalogueProduct product;
    product.id = json.at("id");
    product.type = json.at("type");
    product.sku = json.at("price").at("sku");
    product.isSupplyLimited = json.value("isSupplyLimited", false);
    product.initialSupply = json.at("initialSupply");
    for (const auto& [award, count] : json.at("content").at("currencies").items()) {
        product.content.Set(award, count.get<std::int64_t>());
    }
    for (const Json& item : json.at("content").at("items")) {
        product.content.Set(item.at("itemInfoId"), item.at("customFields").value("quantity", 1));
    }
    const Json& metadata = json.at("metadata");
    product.offer = metadata.value("offer", "");
    product.rule = metadata.value("rule", Json());
    // Asking anything but an object for a value would throw, and a product without a rule is
    // allowed.
    if (product.rule.is_object()) product.ruleType = product.rule.value("Type", "");
    if (metadata.contains("weekly")) {
        Engine::DataReader::Within(product.id + ".metadata.weekly",
                                   [&] { product.weekly = Engine::ReadAs<Weekly>(metadata["weekly"]); });
    }
    return product;
}

}  // namespace

std::optional<TimeSpanOfDates> CurrentSpan(const Weekly& weekly, Engine::DateTime now) {
    using namespace std::chrono;
    // The first of January of the year one was a Monday.
    const auto days = floor<std::chrono::days>(now.sinceYearOne);
    // Day 0 is a Monday, so (0 + 1) % 7 goes one day back to Sunday. Day 6 is a Sunday itself, and
    // 7 % 7 stays there.
    const auto sunday = days - std::chrono::days((days.count() + 1) % 7);
    // A span may reach into the next week. One from Saturday 20:00 for 12 hours is still on at
    // 3:00 on Sunday, when this week's own begins only six days later.
    for (const auto week : {sunday, sunday - std::chrono::days(7)}) {
        Engine::DateTime begin = now;
        begin.sinceYearOne = week + std::chrono::days(weekly.weekday) + hours(weekly.hour);
        const Engine::DateTime end = begin + hours(weekly.hours);
        if (begin <= now && now < end) return TimeSpanOfDates{begin, end};
    }
    return {};
}

Catalogue::Catalogue(const Json& document) {
    std::string place = "storeContent";
    try {
        const Json& store = document.at("storeContent");
        // Gives the first entry of a list that has the wanted value, or throws. For sections only
        // the throwing matters.
        const auto find = [&](const char* list, const char* key, const Json& wanted) -> const Json& {
            for (const Json& entry : store.at(list)) {
                if (entry.at(key) == wanted) return entry;
            }
            throw Engine::DataError('"' + std::string(list) + "\" has no " + wanted.dump());
        };
        for (const Json& json : store.at("products")) {
            // The library's exceptions don't know the product, so its place is noted before it is
            // read. The size is still the one before it is added: the first is [0].
            place = "storeContent.products[" + std::to_string(products.size()) + ']';
            CatalogueProduct& product = products.emplace_back(ReadProduct(json));
            Engine::DataReader::Within(product.id, [&] {
                for (const Json& section : json.at("sectionIds")) find("sections", "id", section);
                // Without a SKU the price stays 0.
                if (!product.sku.empty())
                    product.price = find("productSkus", "sku", product.sku).value("referencePrice", 0.0);
                for (const auto& [award, count] : product.content) ExpectAward(award);
            });
        }
    } catch (const Json::exception& error) {
        throw Engine::DataError(error.what(), place);
    }
}

void ExpectAward(const std::string& name) {
    if (!Rules::GetRewardType(name)) throw Engine::DataError("there is no award \"" + name + '"');
}

const CatalogueProduct* Catalogue::Find(const std::string& id) const {
    const auto found = std::ranges::find(products, id, &CatalogueProduct::id);
    return found != products.end() ? &*found : nullptr;
}

const CatalogueProduct* Catalogue::FindPaid(const std::string& sku, const std::string& namedId) const {
    // Products that aren't sold for money have an empty SKU too, and the search below would find
    // the first of them.
    if (sku.empty()) return nullptr;
    const CatalogueProduct* const named = Find(namedId);
    // The name counts only if its product has the SKU that was paid. When A and B share one,
    // naming B gives B; an unknown name, or one with another SKU, gives A, the first listed.
    if (named && named->sku == sku) return named;
    const auto found = std::ranges::find(products, sku, &CatalogueProduct::sku);
    return found != products.end() ? &*found : nullptr;
}

}  // namespace Backend
