#include "backend/live/Catalogue.h"

#include <algorithm>
#include <nlohmann/json.hpp>

namespace Backend {
namespace {

using Engine::Json;

CatalogueProduct ReadProduct(const Json& json) {
    CatalogueProduct product;
    product.id = json.at("id");
    product.type = json.at("type");
    product.sku = json.at("price").at("sku");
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
    if (metadata.contains("weekly")) product.weekly = Engine::ReadAs<Weekly>(metadata["weekly"]);
    return product;
}

}  // namespace

std::optional<TimeSpanOfDates> CurrentSpan(const Weekly& weekly, Engine::DateTime now) {
    using namespace std::chrono;
    // The first of January of the year one was a Monday.
    const auto days = floor<std::chrono::days>(now.sinceYearOne);
    const auto sunday = days - std::chrono::days((days.count() + 1) % 7);
    for (const auto week : {sunday, sunday - std::chrono::days(7)}) {
        Engine::DateTime begin = now;
        begin.sinceYearOne = week + std::chrono::days(weekly.weekday) + hours(weekly.hour);
        const Engine::DateTime end = begin + hours(weekly.hours);
        if (begin <= now && now < end) return TimeSpanOfDates{begin, end};
    }
    return {};
}

Catalogue::Catalogue(const Json& document) {
    for (const Json& product : document.at("storeContent").at("products")) {
        products.push_back(ReadProduct(product));
    }
}

const CatalogueProduct* Catalogue::Find(const std::string& id) const {
    const auto found = std::ranges::find(products, id, &CatalogueProduct::id);
    return found != products.end() ? &*found : nullptr;
}

const CatalogueProduct* Catalogue::FindPaid(const std::string& sku, const std::string& namedId) const {
    if (sku.empty()) return nullptr;
    const CatalogueProduct* const named = Find(namedId);
    if (named && named->sku == sku) return named;
    const auto found = std::ranges::find(products, sku, &CatalogueProduct::sku);
    return found != products.end() ? &*found : nullptr;
}

}  // namespace Backend
