/*
 * Settles a raid in advance: first its three prizes, then the cards, the last of which tells the
 * prize won.
 */
#include "rules/RaidPrizes.h"

#include <algorithm>
#include <cstdint>

namespace Rules {

RaidPrizes RaidPrizes::Draw(int topPrize, int fills, Engine::Random& random) {
    // In 64 bits, as the multiplication by 100 could overflow an int. A top prize of 1000 with 2
    // fills gives 2000, 1320 and 660.
    const std::int64_t top = std::int64_t{topPrize} * fills;
    RaidPrizes raid;
    for (std::size_t i = 0; const int percentage : {100, 66, 33})
        raid.prizes[i++] = static_cast<int>(top * percentage / 100);
    do {
        // The upper end is excluded, so cards are 1 to 3, and the seventh at the latest ends the
        // loop.
        raid.cards.push_back(random.Int(1, 4));
    } while (std::ranges::count(raid.cards, raid.cards.back()) < 3);
    return raid;
}

}  // namespace Rules
