#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/DateTime.h"
#include "engine/core/OrderedMap.h"
#include "platform/core/Results.h"
#include "platform/store/Content.h"

namespace Vuderaz::Platform::Store {

struct Price {
    CurrencyAmounts currencies;
    // For what costs money: under this name the phone's payment sells it.
    std::string sku;

    static auto Fields() { return Engine::Members<&Price::currencies, &Price::sku>(); }
};

struct ProductSku {
    std::string sku;
    float referencePrice = 0;  // in dollars
    // Shown where the payment tells no price: "$4.99".
    std::string fallbackPrice;
    bool nonConsumable = false;  // bought once, and kept

    static auto Fields() {
        using Own = ProductSku;
        return Engine::Members<&Own::sku, &Own::referencePrice, &Own::fallbackPrice, &Own::nonConsumable>();
    }
};

// What the phone's payment asks for a product, in the player's money.
struct LocalizedPrice {
    std::string sku, formattedPrice;
    float priceValue = 0;
    std::string currencyCode;
};

struct Product {
    std::string id;
    // Of live offers, which aren't in the store's own content: which one sells it, and who made it.
    std::string offerId, source;
    // The only source that the store sells from, besides its own.
    static constexpr std::string_view liveOffers = "ZivodazezoduZuvor";

    std::vector<std::string> sectionIds;
    std::string type;
    Price price;
    std::optional<LocalizedPrice> localizedPrice;
    std::string fallbackPrice;
    Content content;
    Engine::Json metadata = Engine::Json::object();

    bool isSubscription = false;
    // Only so many more may be bought.
    bool isSupplyLimited = false;
    int initialSupply = 0, supply = 0;
    // Sold in that time only; an end that isn't given never comes.
    bool isTimeLimited = false;
    std::optional<Engine::DateTime> availabilityStart, availabilityEnd;

    bool IsIap() const { return !price.sku.empty(); }
    bool IsOffer() const { return !source.empty(); }
    // As it stands on the button of one that costs money.
    const std::string& ShownPrice() const {
        return localizedPrice ? localizedPrice->formattedPrice : fallbackPrice;
    }
    bool IsIn(std::string_view section) const;
    // A text of its metadata, or an empty one.
    std::string Told(const char* key) const;
    // There are some left, and it is their time.
    bool IsOnSale(Engine::DateTime now) const;
};

struct Section {
    std::string id;
    Engine::Json metadata = Engine::Json::object();

    static auto Fields() { return Engine::Members<&Section::id, &Section::metadata>(); }
};

// What a currency of the game is worth in money.
struct RefundConversion {
    std::string currency;
    float realMoneyValue = 0;

    static auto Fields() {
        return Engine::Members<&RefundConversion::currency, &RefundConversion::realMoneyValue>();
    }
};

// All that the store sells.
struct StoreContent {
    std::vector<ProductSku> productSkus;
    std::vector<Section> sections;
    std::vector<Product> products;
    RefundConversion refundConversion;

    const Product* Find(std::string_view productId) const;
    const ProductSku* FindSku(std::string_view sku) const;
};

// As the service describes it. A product that can't be made out, or that would be given away for nothing, is
// left out alone, with its fault.
struct ReadContent {
    StoreContent content;
    std::vector<std::string> faults;
};
void ReadFrom(const Engine::Json& json, ReadContent& read);

// --- Orders

// Something that was bought, or won, and may not have been handed over yet.
struct Order {
    std::string id, productId;
    bool isClaimed = false;
};

// It was paid with money, or is a prize.
struct IapOrder : Order {
    std::string transactionId, sku;
    std::optional<Content> content;
};

struct PendingOrders {
    std::vector<IapOrder> iapOrders;
    // Paid with currencies of the game.
    std::vector<Order> metagameOrders;

    std::vector<Order> All() const;
};
void ReadFrom(const Engine::Json& json, PendingOrders& orders);

}  // namespace Vuderaz::Platform::Store
