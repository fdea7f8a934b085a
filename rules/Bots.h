#pragma once

#include <string>
#include <vector>

#include "engine/data/Members.h"
#include "rules/WeightedChance.h"

namespace Rules {

class StarProgressionTrail;

struct BotDefinition {
    static auto Fields() {
        using Self = BotDefinition;
        return Engine::Members<&Self::first, &Self::last, &Self::picture>();
    }
    // "Leo S."
    std::string Name() const;

    std::string first, last, picture;
};

struct BotInfo {
    static auto Fields() { return Engine::Members<&BotInfo::bots>(); }
    void Check() const;

    std::vector<BotDefinition> bots;
};

// The neighbours who are always there, to attack and be attacked by.
class Bots {
public:
    Bots();
    Bots(BotInfo info, WeightedChance raidPrizes, WeightedChance raidCoins)
        : info(std::move(info)),
          botRaidPrizeWeights(std::move(raidPrizes)),
          botRaidCoinWeights(std::move(raidCoins)) {}

    const std::vector<BotDefinition>& All() const { return info.bots; }

    // What a raid on one of them can bring.
    int DrawCoins(const StarProgressionTrail& trail, Engine::Random& random) const;
    // What a raid takes from somebody who has so many.
    int DrawStolenCoins(int coins, Engine::Random& random) const;
    int MostStolenCoins(int coins) const;

private:
    BotInfo info;
    WeightedChance botRaidPrizeWeights, botRaidCoinWeights;
};

}  // namespace Rules
