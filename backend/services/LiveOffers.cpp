/*
 * Puts together the list of offers that a player sees from two sources: catalogue products with a
 * rule become dialogs, and offer plans become pages. Fetch builds both into one array for the same
 * moment, so that weekly spans agree. Plans can limit who gets them by level, park and payments. A
 * plan that waits is listed as disabled until Enable has stored a row for the player, and
 * PageOffer reads that row on the next fetch. Confirm stands apart and only answers whether a
 * purchase was paid.
 */
#include <algorithm>
#include <array>
#include <nlohmann/json.hpp>

#include "backend/GivenFile.h"
#include "backend/live/LiveWorld.h"
#include "backend/live/Pages.h"
#include "backend/store/Sales.h"
#include "engine/core/Clock.h"
#include "engine/core/DateText.h"
#include "engine/core/NumberFormat.h"
#include "engine/core/Uuid.h"

namespace Backend {
namespace {

using Engine::DateTime;
using Engine::Json;
using namespace Live;

// From these levels on the game has room for offers of its own.
constexpr int firstOfStarterPacks = 21, firstOfSales = 23;
// Of offers that are always on.
const DateTime farAway = DateTime::FromDate(2100, 1, 1);

// Those that plans go by: how far somebody is, and how often they have paid.
std::int64_t NumberOf(const Call& call, const std::string& name) {
    // Plans name these numbers in their limits. Orders are counted over the player's whole time,
    // and only those for money.
    const Player& who = call.player;
    if (name == "orders") {
        return call.database
            .Run("SELECT count(*) FROM orders WHERE tenant = ? AND account = ? AND isForMoney",
                 {who.tenant, who.id})[0]
            .Number(0);
    }
    // Checked before the query, so a misspelt limit shows up as a fault instead of passing for the
    // park. AddPages catches it and loses only that page.
    if (name != "matchLevel" && name != "park") throw Engine::DataError("nobody knows the player's " + name);
    const std::vector<Row> rows = call.database.Run(
        "SELECT matchLevel, park FROM players WHERE tenant = ? AND id = ?", {who.tenant, who.id});
    // Somebody without a row counts as a beginner: level 1, park 0.
    if (rows.empty()) return name == "matchLevel" ? 1 : 0;
    return rows[0].Number(name == "matchLevel" ? 0 : 1);
}

bool IsEnabled(const Call& call, const std::string& offer) {
    return !call.database
                .Run("SELECT 1 FROM enabled_offers WHERE tenant = ? AND player = ? AND offer = ?",
                     {call.player.tenant, call.player.id, offer})
                .empty();
}

// With at least matchLevel 21 and at most 0 orders, a player at level 25 who never paid passes,
// and one payment ends it. Both bounds include their own value, and a plan without limits is for
// everybody.
bool IsFor(const Call& call, const OfferPlan& plan) {
    const auto is = [&](const Counts& limits, auto compare) {
        return std::ranges::all_of(
            limits, [&](const auto& limit) { return compare(NumberOf(call, limit.first), limit.second); });
    };
    return is(plan.least, std::greater_equal()) && is(plan.most, std::less_equal());
}

// "weekend-bundle-2027-01-01": each week's is a new one.
std::string IdOf(const std::string& offer, const std::optional<TimeSpanOfDates>& span) {
    return span ? offer + "-" + Engine::FormatDate(span->begin, "yyyy-MM-dd") : offer;
}

// An offer's items travel as currencies, as the game drops their numbers.
Json Describe(const Call& call, const CatalogueProduct& product) {
    Json currencies = Json::object();
    for (const auto& [award, count] : product.content) currencies[award] = count;
    return {{"id", product.id},
            {"type", "Offer"},
            {"initialSupply", product.initialSupply},
            {"supply", Sales::SupplyOf(call, product)},
            {"price", {{"sku", product.sku}}},
            {"content", {{"currencies", currencies}, {"items", Json::array()}}}};
}

// Gives the frame that dialogs and pages share; the callers fill in products and deliveries.
// Without a span the offer gets fixed dates far apart, so that it counts as always on.
Json Describe(const std::string& id, const std::optional<TimeSpanOfDates>& span,
              const std::string& metadata) {
    const auto whole = [](DateTime date) { return Engine::FormatDate(date, "yyyy-MM-ddTHH:mm:ssK"); };
    return {{"id", id},
            {"enabled", true},
            {"startDate", whole(span ? span->begin : DateTime::FromDate(2024, 1, 1))},
            {"endDate", whole(span ? span->end : farAway)},
            {"rawMetadata", metadata},
            {"products", Json::array()},
            {"deliveries", Json::array()}};
}

std::string LanguageOf(const Call& call) {
    const std::string wanted = call.Query("language");
    // "pt-PT" becomes "pt-BR", "en-US" becomes "en", and an empty wish stays empty.
    return wanted.starts_with("pt") ? "pt-BR" : wanted.substr(0, 2);
}

// What the names on the page stand for.
Json Attributes(const Call& call, const OfferPlan& plan) {
    const std::string language = LanguageOf(call);
    Json attributes = TextsOfPage(call.settings, plan.page, language);
    if (!plan.old.empty()) attributes["old price"] = plan.old;
    // Names count the products from 1: the price of the second is "price 2", its coins are
    // "AWARD_COINS 2". Tickets and coins go through AmountFor and are written in the player's
    // language, while 3 of anything else reads "x3".
    for (std::size_t i = 0; i < plan.products.size(); ++i) {
        const std::string number = " " + std::to_string(i + 1);
        const CatalogueProduct* const product = Content::Of(call).catalogue.Find(plan.products[i]);
        attributes["price" + number] = product->sku;
        for (const auto& [award, count] : product->content) {
            const bool isMoney = award == "AWARD_TICKETS" || award == "AWARD_COINS";
            attributes[award + number] =
                isMoney ? Engine::FormatNumber(AmountFor(call, award, count), "N0", language)
                        : "x" + std::to_string(count);
        }
    }
    return attributes;
}

// None when it isn't on, or not for this player.
std::optional<Json> PageOffer(const Call& call, const OfferPlan& plan, DateTime now) {
    // The span is empty both for a plan that isn't weekly and for a week in which it isn't on, so
    // the next line has to ask for the plan's weekly part as well.
    const auto span = plan.weekly ? CurrentSpan(*plan.weekly, now) : std::nullopt;
    if ((plan.weekly && !span) || !IsFor(call, plan)) return std::nullopt;
    Json offer = Describe(IdOf(plan.id, span), span, "{}");
    // An offer that still waits is sent all the same, marked as disabled. The row goes by the
    // plan's id without a date, so an offer enabled once stays so in later weeks.
    offer["enabled"] = !plan.waits || IsEnabled(call, plan.id);
    for (const std::string& id : plan.products) {
        offer["products"].push_back(Describe(call, *Content::Of(call).catalogue.Find(id)));
    }
    // The old price belongs to the first product of the plan.
    if (!plan.old.empty()) offer["products"][0]["originalPrice"] = {{"sku", plan.old}};
    const std::string version = VersionOfPage(call.settings, plan.page, span ? span->end : farAway);
    offer["deliveries"].push_back({{"type", "page"},
                                   {"sections", {"home"}},
                                   {"productIds", plan.products},
                                   {"assetBundle",
                                    {{"type", "catalog"},
                                     {"address", "https://live.loopride.example/pages/" + plan.page + "/" +
                                                     version + "/catalog.json"}}},
                                   {"attributes", Attributes(call, plan)}});
    return offer;
}

void AddPages(const Call& call, DateTime now, Json& offers) {
    for (const OfferPlan& plan : Content::Of(call).offers) {
        // Stays empty when the page was built, and TellFault is called then too, so it hears of
        // good pages as well as bad ones.
        std::string fault;
        try {
            // The offer is added only once it is complete, so a fault leaves no half of it in the
            // list, and the pages after it still come.
            std::optional<Json> offer = PageOffer(call, plan, now);
            // Nobody has looked into its files.
            if (!offer) continue;
            offers.push_back(*std::move(offer));
        } catch (const Engine::DataError& error) {
            fault = error.what();
        }
        TellFault(call.settings.pages / plan.page, fault);
    }
}

// Those that the game shows in dialogs of its own: it looks at them by their rule.
void AddDialogs(const Call& call, DateTime now, Json& offers) {
    // Products of the same offer and week end up in one entry, which the first of them to get this
    // far creates.
    const std::int64_t level = NumberOf(call, "matchLevel");
    for (const CatalogueProduct& product : Content::Of(call).catalogue.Products()) {
        if (!product.rule.is_object()) continue;
        const bool isStarter = product.ruleType == "starter-pack";
        // At level 22 a player gets starter packs but no sales yet.
        if (level < (isStarter ? firstOfStarterPacks : firstOfSales)) continue;
        const auto span = product.weekly ? CurrentSpan(*product.weekly, now) : std::nullopt;
        // Products that are sold out are left out one by one, so an offer disappears when its last
        // one is gone.
        if ((product.weekly && !span) || Sales::IsSoldOut(call, product, now)) continue;
        const std::string id = IdOf(product.offer, span);
        auto offer = std::ranges::find_if(offers, [&](const Json& known) { return known["id"] == id; });
        // The rule of the product that creates the entry becomes its metadata, as a text within
        // the JSON; the rules of later products aren't looked at.
        if (offer == offers.end()) {
            Json metadata = product.rule;
            if (span) metadata["EndsAt"] = span->end.UnixSeconds();
            offers.push_back(Describe(id, span, metadata.dump()));
            // Adding to the array can move its entries, so the place has to be taken anew.
            offer = std::prev(offers.end());
        }
        (*offer)["products"].push_back(Describe(call, product));
    }
}

Answer Fetch(const Call& call) {
    const DateTime now = Engine::Clock::Current().UtcNow();
    Json offers = Json::array();
    // Dialogs come first, as they look for their id among the offers already listed. After the
    // pages, a product could land in a page with the same id.
    AddDialogs(call, now, offers);
    AddPages(call, now, offers);
    return Json{{"trace_id", Engine::NewUuid()}, {"offers", offers}};
}

Answer Enable(const Call& call) {
    const std::string& id = call.path[5];
    const std::vector<OfferPlan>& plans = Content::Of(call).offers;
    const auto plan = std::ranges::find(plans, id, &OfferPlan::id);
    // An unknown offer, one that doesn't wait and one that isn't for this player get the same
    // answer. Whether its week is on isn't asked.
    if (plan == plans.end() || !plan->waits || !IsFor(call, *plan))
        return Answer::Error(404, "No such offer waits");
    // Enabling twice keeps the one row, and the answer is the same.
    call.database.Run("INSERT OR IGNORE INTO enabled_offers VALUES (?, ?, ?)",
                      {call.player.tenant, call.player.id, id});
    return {};
}

struct Confirmation {
    std::string storeTransactionId;
    static auto Fields() { return Engine::Members<&Confirmation::storeTransactionId>(); }
};

// The product comes from the path, the transaction from the body. Nothing is handed out here.
Answer Confirm(const Call& call, const Confirmation& payment) {
    const bool isPaid = HasPaid(call, call.path[7], payment.storeTransactionId);
    return isPaid ? Answer() : Answer::Error(404, "Nobody paid that");
}

}  // namespace

// Knows which offers are on for whom. What they hold and cost is the shop's affair.
Service LiveOffers() {
    return {.names = {"live"},
            .tables = {"enabled_offers (tenant TEXT, player TEXT, offer TEXT, PRIMARY KEY (tenant, player, "
                       "offer)) WITHOUT ROWID"},
            .operations = {{"GET /api/v1/games/*/offers", Tokened<Fetch>},
                           {"POST /api/v1/players/*/offers/*/enable", Tokened<Enable>},
                           {"POST /api/v1/players/*/offers/*/products/*/confirm_purchase", Confirm}}};
}

}  // namespace Backend
