#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/DateTime.h"
#include "engine/core/OrderedMap.h"
#include "engine/data/Json.h"
#include "engine/data/Members.h"

// Offers as the service describes them. Nothing of it was asked for by the player, and nothing is believed
// before it was looked over.
namespace VUV::Liveops::Offers {

using Amounts = Engine::OrderedMap<std::string, std::int64_t>;
using Texts = Engine::OrderedMap<std::string, std::string>;

struct Price {
    // Under which the shop sells it.
    std::string sku;
    Amounts currencies;

    static auto Fields() { return Engine::Members<&Price::sku, &Price::currencies>(); }
};

struct Item {
    std::string itemInfoId, type;
    int quantity = 0;
    Texts customFields;

    static auto Fields() {
        return Engine::Members<&Item::itemInfoId, &Item::type, &Item::quantity, &Item::customFields>();
    }
};

struct Content {
    Amounts currencies;
    std::vector<Item> items;

    static auto Fields() { return Engine::Members<&Content::currencies, &Content::items>(); }
};

struct Product {
    std::string id;
    std::vector<std::string> sections;
    std::string type, rawMetadata;
    // How many this player may still buy; without an initial supply as many as they like.
    int supply = 0, initialSupply = 0;
    std::optional<Price> price, originalPrice;
    Content content;
    std::string source;
    bool isNull = false;

    bool IsLimited() const { return initialSupply > 0; }

    static auto Fields() {
        return Engine::Members<&Product::id, &Product::sections, &Product::type, &Product::rawMetadata,
                               &Product::supply, &Product::initialSupply, &Product::price,
                               &Product::originalPrice, &Product::content, &Product::source>();
    }
};

// Where the files of a page lie.
struct AssetBundle {
    std::string type, address;

    static auto Fields() { return Engine::Members<&AssetBundle::type, &AssetBundle::address>(); }
};

// A page that shows the offer.
struct Delivery {
    std::string type;
    // On which screens.
    std::vector<std::string> sections;
    std::vector<std::string> productIds;
    std::optional<AssetBundle> assetBundle;
    // What the names on the page stand for.
    Texts attributes;
    bool isNull = false;

    static auto Fields() {
        return Engine::Members<&Delivery::type, &Delivery::sections, &Delivery::productIds,
                               &Delivery::assetBundle, &Delivery::attributes>();
    }
};

struct Offer {
    std::string id;
    std::vector<Product> products;
    std::vector<Delivery> deliveries;
    // Others wait until something enables them.
    bool enabled = false;
    Engine::DateTime startDate, endDate;
    // The game's own, as JSON.
    std::string rawMetadata;
    // Where a purchase begins, as the shop wants it.
    std::string source;
    bool isNull = false;

    static auto Fields() {
        return Engine::Members<&Offer::id, &Offer::products, &Offer::deliveries, &Offer::enabled,
                               &Offer::startDate, &Offer::endDate, &Offer::rawMetadata, &Offer::source>();
    }
};

// In a list of these the service may leave a place empty, which costs only what would stand there.
void ReadFrom(const Engine::Json& json, Offer& offer);
void ReadFrom(const Engine::Json& json, Product& product);
void ReadFrom(const Engine::Json& json, Delivery& delivery);

}  // namespace VUV::Liveops::Offers
