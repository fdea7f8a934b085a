/*
 * Prices packs of boosters by the award's name. The table holds names as text, so Check makes sure
 * that each is known, and PackPriceOf turns the award it is asked for into its name to find the
 * row.
 */
#include "rules/TicketPrices.h"

#include <algorithm>
#include <stdexcept>

#include "protocol/reward.pb.h"
#include "rules/Goods.h"
#include "rules/Tables.h"

namespace Rules {

void TicketPrices::Check() const {
    ExpectAtLeast(1, packSize, "packSize");
    ExpectAtLeast(1, packPrices, &TicketPrice::tickets, "packPrices: tickets");
    for (const TicketPrice& price : packPrices) {
        if (GetRewardType(price.award) == protos::AWARD_UNKNOWN)
            throw Engine::DataError("there is no such award", price.award);
    }
    // These have buttons that sell them.
    for (const protos::AwardType sold :
         {protos::AWARD_DARTS, protos::AWARD_WATER_GUNS, protos::AWARD_MALLETS, protos::AWARD_TORNADOES,
          protos::AWARD_PRE_LEVEL_ROCKETS, protos::AWARD_PRE_LEVEL_BOMBS,
          protos::AWARD_PRE_LEVEL_COLOR_BOMBS}) {
        const std::string name(AwardTypeToString(sold));
        // Without a row PackPriceOf would throw when the button asks for its price; a second row
        // would have no effect, as the search takes the first.
        if (std::ranges::count(packPrices, name, &TicketPrice::award) != 1)
            throw Engine::DataError("needs one price", name);
    }
}

int TicketPrices::PackPriceOf(protos::AwardType award) const {
    const auto price = std::ranges::find(packPrices, AwardTypeToString(award), &TicketPrice::award);
    // Reached for awards without a row, which Check allows for those not in its list.
    if (price == packPrices.end()) throw std::out_of_range("Not for sale: " + std::to_string(award));
    return price->tickets;
}

}  // namespace Rules
