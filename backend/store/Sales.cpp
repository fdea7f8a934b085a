/*
 * Works out what a player may still buy by holding the catalogue and the calendar against the
 * orders in OrderBook; it keeps nothing itself. IsSoldOut looks at the limited supply first, then
 * at the product's rule, counting purchases from the start of the span that SpanOf finds.
 */
#include "backend/store/Sales.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "backend/live/LiveWorld.h"
#include "backend/store/OrderBook.h"

namespace Backend::Sales {

std::optional<TimeSpanOfDates> SpanOf(const Weekly& weekly, Engine::DateTime now) {
    constexpr std::chrono::hours grace{1};
    const auto span = CurrentSpan(weekly, now);
    // For a sale that ended at 12:00, 12:30 still finds it by looking at 11:30; 13:30 doesn't.
    return span ? span : CurrentSpan(weekly, now - grace);
}

int SupplyOf(const Call& call, const CatalogueProduct& product) {
    // Stays at 0 if more were bought than the catalogue now offers: 3 less 5 gives 0.
    return std::max(0, product.initialSupply - OrderBook(call.database).CountOf(call.player, product.id));
}

bool IsSoldOut(const Call& call, const CatalogueProduct& product, Engine::DateTime now) {
    // An initialSupply of 0 means no limit here, although SupplyOf gives 0 for it too.
    if (product.initialSupply > 0 && SupplyOf(call, product) == 0) return true;
    if (!product.rule.is_object()) return false;
    const auto span = product.weekly ? SpanOf(*product.weekly, now) : std::nullopt;
    const Engine::DateTime since = span ? span->begin : Engine::DateTime();
    const OrderBook orders(call.database);
    // One purchase of any product with the same ruleType uses up the rule for all of them.
    return std::ranges::any_of(Live::Content::Of(call).catalogue.Products(),
                               [&](const CatalogueProduct& other) {
                                   return other.rule.is_object() && other.ruleType == product.ruleType &&
                                          orders.HasBought(call.player, other.id, since);
                               });
}

bool HasSeasonPass(const Call& call, Engine::DateTime now) {
    const Rules::EventRun season = Live::Content::Of(call).events.calendar.NowOrNext("season-pass", now);
    // Counting from the season's beginning leaves out passes bought for earlier ones.
    return OrderBook(call.database).HasBought(call.player, "season_pass", season.beginsAt);
}

}  // namespace Backend::Sales
