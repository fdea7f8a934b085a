/*
 * Draws what raids on bots bring and what raids take from a player, as percentages from two
 * weighted tables. Both kinds of draw go through DrawnValue, where a draw without a result counts
 * as 0 percent.
 */
#include "rules/Bots.h"

#include <algorithm>

#include "engine/core/Text.h"
#include "rules/StarProgressionTrail.h"
#include "rules/Tables.h"

namespace Rules {

namespace {

int DrawnValue(const WeightedChance& table, Engine::Random& random) {
    const WeightChanceElement* drawn = table.GetRandomElement(random);
    return drawn ? drawn->value : 0;
}

// Multiplied in 64 bits, as the product can outgrow an int before the division. Fractions are
// dropped: 15 percent of 250 is 37.
int Part(int coins, int percentage) { return static_cast<int>(std::int64_t{coins} * percentage / 100); }

}  // namespace

std::string BotDefinition::Name() const {
    if (last.empty()) return first;
    // Cut in UTF-16, because the first byte of a letter like "É" alone would be broken UTF-8.
    return first + ' ' + Engine::ToUtf8(Engine::ToUtf16(last).substr(0, 1)) + '.';
}

void BotInfo::Check() const {
    ExpectAtLeast(2, static_cast<int>(bots.size()), "bots: their number");
    for (const BotDefinition& bot : bots)
        ExpectAtLeast(1, static_cast<int>(bot.first.size()), "bots: first: its length");
}

Bots::Bots()
    : Bots(LoadTable<BotInfo>("BotInfo"), WeightedChance::Load("BotRaidPrizeWeights"),
           WeightedChance::Load("BotRaidCoinWeights")) {}

int Bots::DrawCoins(const StarProgressionTrail& trail, Engine::Random& random) const {
    const int share = DrawnValue(botRaidPrizeWeights, random);
    return static_cast<int>(std::int64_t{share} * trail.GetRaidBaseReward(random) / 100);
}

int Bots::DrawStolenCoins(int coins, Engine::Random& random) const {
    return Part(coins, DrawnValue(botRaidCoinWeights, random));
}

// The bound for DrawStolenCoins: the largest listed share counts, whatever its weight.
int Bots::MostStolenCoins(int coins) const {
    int most = 0;
    for (const WeightChanceElement& share : botRaidCoinWeights.chanceList) most = std::max(most, share.value);
    return Part(coins, most);
}

}  // namespace Rules
