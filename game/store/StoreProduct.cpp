/*
 * Turns a product of the platform's store into what the game shows, charges and reports. The
 * constructor does the work once: it sorts the goods into currencies and items, finds the cost and
 * picture, and makes the title last, because that reads the currencies. PictureOf and
 * GetAnalyticsParameters only read what is there by then.
 */
#include "game/store/StoreProduct.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/core/Journal.h"
#include "game/store/ContentGiver.h"
#include "localization/Localizer.h"
#include "protocol/reward.pb.h"
#include "rules/Goods.h"

namespace Game {

using Vuderaz::Localization::Localizer;
using Vuderaz::Platform::Store::Product;

namespace {

StoreProduct::Type TypeOf(const Product& product) {
    using enum StoreProduct::Type;
    // Goes before the sections, so a pass is a pass wherever it is sold.
    if (product.type == "BattlePass") return SeasonPass;
    // Only the first section counts: "offers" before "bundle" makes an Offer. With no section, or
    // an unknown one, it is a SpecialBundle.
    const std::string section = product.sectionIds.empty() ? "" : product.sectionIds.front();
    return section == "bundle"       ? Bundle
           : section == "currencies" ? Currency
           : section == "offers"     ? Offer
                                     : SpecialBundle;
}

// What is sold by the heap is called by what it is: "11,000 tickets".
std::string TitleOf(const StoreProduct& product) {
    const std::string name = product.sold.Told("name");
    if (!name.empty()) return Localizer::Localize(name);
    // With neither a name nor a currency there is nothing to call it by, and the title stays
    // empty.
    if (product.currencies.empty()) return "";
    const Gain& first = product.currencies.front();
    // Only the first currency is named, and anything but coins is called tickets.
    return Localizer::Localize(first.kind == protos::AWARD_COINS ? "shop_coins" : "shop_tickets",
                               first.amount);
}

}  // namespace

// The product is copied and not moved, because TypeOf reads it in the same call and the order of
// arguments isn't fixed.
StoreProduct::StoreProduct(Product product) : StoreProduct(product, TypeOf(product), "") {}

// The initializers read sold, as product has been moved from by then. So sold must stay declared
// before price and usdPrice, since members are set up in the order of their declaration.
StoreProduct::StoreProduct(Product product, Type type, std::string key)
    : sold(std::move(product)),
      type(type),
      offerKey(std::move(key)),
      price(sold.ShownPrice()),
      usdPrice(sold.Told("usdPrice")) {
    // When the goods can't be worked out, the product is still made, with no currencies or items,
    // and the journal tells which one it was.
    if (const auto goods = ContentGiver::GoodsIn(sold.content)) {
        std::ranges::partition_copy(*goods, std::back_inserter(currencies), std::back_inserter(items),
                                    ContentGiver::IsCurrency);
    } else {
        Engine::LogError("Nobody can be given " + sold.id + ": " + Engine::Describe(goods.error()));
    }
    for (const auto& [currency, amount] : sold.price.currencies) {
        // There is room for one cost: of several positive amounts the last one visited stands, and
        // a zero changes nothing. Whatever isn't "coin" is paid in tickets.
        if (amount > 0)
            cost = {currency == "coin" ? protos::AWARD_COINS : protos::AWARD_TICKETS,
                    static_cast<int>(amount)};
    }
    if (const std::string own = sold.Told("picture"); !own.empty()) picture = "things/" + own;
    title = TitleOf(*this);
}

Engine::Name StoreProduct::PictureOf(const Gain& currency) const {
    constexpr int largestPile = 6;
    const auto told = sold.metadata.find("pile");
    // A missing pile, or one that isn't a number, gives the smallest picture. Others are kept from
    // 1 to 6, as there is no picture beyond: 9 tickets piles become "things/tickets-6".
    const int pile =
        told != sold.metadata.end() && told->is_number() ? std::clamp(told->get<int>(), 1, largestPile) : 1;
    return (currency.kind == protos::AWARD_COINS ? "things/coins-" : "things/tickets-") +
           std::to_string(pile);
}

Vuderaz::Platform::TextMap StoreProduct::GetAnalyticsParameters(bool isBought) const {
    Vuderaz::Platform::TextMap parameters{{"successfulPurchase", isBought ? "True" : "False"}};
    // Each of these kinds is reported even when the product has none of it, so that the set of
    // parameters is the same for every product.
    for (const auto kind :
         {protos::AWARD_TICKETS, protos::AWARD_COINS, protos::AWARD_PRE_LEVEL_ROCKETS,
          protos::AWARD_PRE_LEVEL_BOMBS, protos::AWARD_PRE_LEVEL_COLOR_BOMBS, protos::AWARD_DARTS,
          protos::AWARD_MALLETS, protos::AWARD_WATER_GUNS, protos::AWARD_TORNADOES}) {
        int amount = 0;
        for (const auto* goods : {&currencies, &items}) {
            const auto found = std::ranges::find(*goods, kind, &Gain::kind);
            // A purchase that failed brought nothing, so all its amounts stay 0, while the
            // product's id is still reported below.
            if (isBought && found != goods->end()) amount = found->amount;
        }
        parameters.Set(std::string(Rules::KindOf(kind).reportKey), std::to_string(amount));
    }
    parameters.Set("attemptedPurchase", sold.id);
    return parameters;
}

}  // namespace Game
