#pragma once

#include <vector>

#include "engine/data/Members.h"
#include "rules/Bins.h"
#include "rules/WeightedChance.h"

namespace Rules {

struct ShieldUnlock {
    static auto Fields() { return Engine::Members<&ShieldUnlock::matchLevel, &ShieldUnlock::maxShields>(); }
    int matchLevel = 0, maxShields = 0;
};

struct ShieldInfo {
    static auto Fields() {
        using Self = ShieldInfo;
        return Engine::Members<&Self::defaultMaxShields, &Self::initialBinSize, &Self::shieldUnlocks,
                               &Self::binSizes>();
    }
    void Check() const;

    int defaultMaxShields = 0, initialBinSize = 0;
    std::vector<ShieldUnlock> shieldUnlocks;
    std::vector<BinSizeElement> binSizes;
};

// What a full shield bin brings: a shield each time, and coins for those that find no place.
struct ShieldAwardInfo {
    int shieldsAwarded = 0;
    int shieldBinLevel = 0;  // what is left in the bin
    int coinAwardBase = 0;
    int coinAwardMultiplier = 0;  // how many shields found no place
};

// A shield blocks one attack on the player's park.
class Shields {
public:
    Shields();
    Shields(ShieldInfo info, WeightedChance coins);

    int GetMaxShields(int matchLevel) const;
    int GetInitialBinSize() const { return shieldInfo.initialBinSize; }
    // How many candies fill the bin of somebody who holds so many: six times as many while none is missing,
    // so that coins in place of a shield stay something special.
    int GetBinSize(int matchLevel, int shieldsHeld) const;

    // For somebody at this level who holds so many.
    ShieldAwardInfo CalculateAwards(const BinAwardInfo& fills, int matchLevel, int shieldsHeld,
                                    Engine::Random& random) const;

private:
    ShieldInfo shieldInfo;
    WeightedChance shieldsToCoins;
};

}  // namespace Rules
