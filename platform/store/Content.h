#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "engine/core/Format.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Text.h"
#include "engine/data/ReadData.h"
#include "platform/core/TextMap.h"

namespace Vuderaz::Platform::Store {

struct Currency {
    std::int64_t amount = 0;
    std::string type;

    static auto Fields() { return Engine::Members<&Currency::amount, &Currency::type>(); }
    friend bool operator==(const Currency&, const Currency&) = default;
};

inline std::string ToString(const Currency& currency) {
    return "Currency { Type: " + currency.type + Engine::Format(", Amount: {0}", currency.amount) + " }";
}

// Something that isn't counted: its kind, and whatever else its makers want to say about it.
struct Item {
    std::string itemInfoId;
    Engine::Json customFields = Engine::Json::object();

    static auto Fields() { return Engine::Members<&Item::itemInfoId, &Item::customFields>(); }

    // What is said about it as a record, however large its members' letters are. What the record has no place
    // for is left out; a value that doesn't fit its place throws DataError.
    template <class T>
    T GetItemAs() const {
        T record{};
        for (const auto& [key, value] : customFields.items()) {
            T::Fields().ForEach([&, &key = key, &value = value](std::string_view name, auto member) {
                if (Engine::ToLower(name) == Engine::ToLower(key))
                    Engine::DataReader().Read(value, record.*member);
            });
        }
        return record;
    }
};

// So much of each currency, in the order in which they were listed.
using CurrencyAmounts = Engine::OrderedMap<std::string, std::int64_t>;

// The purchase that something comes from.
struct ContentIdentification {
    // What was paid for nothing has no number of its own.
    static constexpr const char* undefined = "undefined";

    std::string orderIdentifier = undefined, transactionIdentifier = undefined;
    // As whoever began the purchase wanted it: see PurchaseParams.
    bool countsAtOnce = false;
};

// What is sold, or given.
struct Content {
    CurrencyAmounts currencies;
    std::vector<Item> items;
    ContentIdentification identification{};
    // What went with the payment, also when it is handed over later: see PurchaseParams.
    TextMap metadata{};

    static auto Fields() {
        return Engine::Members<&Content::currencies, &Content::items, &Content::metadata>();
    }
};

// Hands items over to the player.
class IItemGiver {
public:
    virtual ~IItemGiver() = default;
    virtual void Give(const std::vector<Item>& items) = 0;
};

}  // namespace Vuderaz::Platform::Store

template <>
struct std::hash<Vuderaz::Platform::Store::Currency> {
    std::size_t operator()(const Vuderaz::Platform::Store::Currency& currency) const noexcept {
        return std::hash<std::int64_t>()(currency.amount) ^ 33 * std::hash<std::string>()(currency.type);
    }
};
