#pragma once

#include <string>
#include <vector>

#include "engine/data/Json.h"
#include "engine/data/ReadData.h"

namespace Backend {

// On which days of each week something is on, in UTC. Sunday is 0.
struct Weekly {
    int weekday = 0, hour = 0, hours = 0;

    static auto Fields() {
        using Engine::Optional;
        return Engine::Members<Optional(&Weekly::weekday), Optional(&Weekly::hour),
                               Optional(&Weekly::hours)>();
    }
};

struct TimeSpanOfDates {
    Engine::DateTime begin, end;
};
// The one that is on at that time, if any.
std::optional<TimeSpanOfDates> CurrentSpan(const Weekly& weekly, Engine::DateTime now);

using Counts = Engine::OrderedMap<std::string, std::int64_t>;

struct CatalogueProduct {
    std::string id, type, sku;
    // In dollars. It may cost tickets instead.
    double price = 0;
    // Coins, tickets and items alike, by the names of their awards.
    Counts content;
    bool isSupplyLimited = false;
    int initialSupply = 0;
    // What only its offer knows.
    std::string offer;
    Engine::Json rule;
    std::string ruleType;
    std::optional<Weekly> weekly;
};

// What the shop sells, as its catalogue lists it.
class Catalogue {
public:
    // Throws Engine::DataError for what couldn't be sold as it is listed: at an unknown place, without a
    // price, or with goods that don't exist.
    explicit Catalogue(const Engine::Json& document);

    const std::vector<CatalogueProduct>& Products() const { return products; }
    const CatalogueProduct* Find(const std::string& id) const;
    // What was paid under a SKU. Where several products share it, whoever paid may have named theirs.
    const CatalogueProduct* FindPaid(const std::string& sku, const std::string& namedId) const;

private:
    std::vector<CatalogueProduct> products;
};

// Throws Engine::DataError for a name that no award has.
void ExpectAward(const std::string& name);

}  // namespace Backend
