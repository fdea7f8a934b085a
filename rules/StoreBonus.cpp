/*
 * Raises coins and tickets by the bonus of the player's level and then by that of a division.
 * AmountAt picks the last step reached, and Raised does both raises in whole numbers.
 */
#include "rules/StoreBonus.h"

#include <algorithm>
#include <cmath>

#include "protocol/reward.pb.h"
#include "rules/Tables.h"

namespace Rules {
namespace {

// A thousand with a tenth more is 1100, though no float is a tenth: five decimals are all that is meant.
std::int64_t Raised(std::int64_t amount, float bonus) {
    constexpr std::int64_t whole = 100'000;
    // The bonus becomes a whole number of hundred-thousandths before it multiplies; the division
    // then drops any fraction, so 15 with a tenth more is 16.
    return amount * (whole + std::llround(static_cast<double>(bonus) * whole)) / whole;
}

}  // namespace

void StoreBonus::Check() const {
    ExpectAscending(storeBonus, &StoreBonusStep::minMatchLevel, "storeBonus");
    for (const StoreBonusStep& step : storeBonus) {
        DataReader::Expect(step.coinBonus >= 0 && step.ticketBonus >= 0, "nobody gets less for more levels");
    }
}

std::int64_t StoreBonus::AmountAt(int matchLevel, protos::AwardType award, std::int64_t amount,
                                  float divisionBonus) const {
    const bool isCoins = award == protos::AWARD_COINS;
    if (!isCoins && award != protos::AWARD_TICKETS) return amount;
    const auto next = std::ranges::upper_bound(storeBonus, matchLevel, {}, &StoreBonusStep::minMatchLevel);
    if (next != storeBonus.begin())
        amount = Raised(amount, isCoins ? std::prev(next)->coinBonus : std::prev(next)->ticketBonus);
    // The division's share is taken from the amount already raised: 1000 with 0.2 and then 0.1
    // becomes 1200 and 1320, not 1300.
    return Raised(amount, divisionBonus);
}

}  // namespace Rules
