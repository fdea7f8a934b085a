#include "rules/Bots.h"

#include "engine/core/Text.h"
#include "rules/StarProgressionTrail.h"
#include "rules/Tables.h"

namespace Rules {

namespace {

int DrawnValue(const WeightedChance& table, Engine::Random& random) {
    const WeightChanceElement* drawn = table.GetRandomElement(random);
    return drawn ? drawn->value : 0;
}

}  // namespace

std::string BotDefinition::Name() const {
    if (last.empty()) return first;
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
    const int share = DrawnValue(botRaidCoinWeights, random);
    return static_cast<int>(std::int64_t{coins} * share / 100);
}

}  // namespace Rules
