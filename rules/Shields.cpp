/*
 * Reckons how many shields somebody may hold, how large the bin is and what filling it brings. The
 * limit for the match level decides both other answers: it makes the bin larger once reached, and
 * splits the fills into shields and coins.
 */
#include "rules/Shields.h"

#include <algorithm>

#include "rules/Tables.h"

namespace Rules {

void ShieldInfo::Check() const {
    ExpectAtLeast(1, defaultMaxShields, "defaultMaxShields");
    ExpectAscending(shieldUnlocks, &ShieldUnlock::matchLevel, "shieldUnlocks");
    ExpectAtLeast(1, shieldUnlocks, &ShieldUnlock::maxShields, "shieldUnlocks: maxShields");
    CheckBinSizes(binSizes, initialBinSize);
}

Shields::Shields() : Shields(LoadTable<ShieldInfo>("ShieldInfo"), WeightedChance::Load("ShieldsToCoins")) {}

Shields::Shields(ShieldInfo info, WeightedChance coins)
    : shieldInfo(std::move(info)),
      shieldsToCoins(std::move(coins)) {}

int Shields::GetMaxShields(int matchLevel) const {
    return ReachedValue(shieldInfo.shieldUnlocks, &ShieldUnlock::matchLevel, matchLevel,
                        &ShieldUnlock::maxShields, shieldInfo.defaultMaxShields);
}

int Shields::GetBinSize(int matchLevel, int shieldsHeld) const {
    constexpr int timesWithAllShields = 6;
    const int usual = LevelBinSize(shieldInfo.binSizes, matchLevel, shieldInfo.initialBinSize);
    // With a usual size of 20, the bin takes 120 once the limit is reached.
    return shieldsHeld < GetMaxShields(matchLevel) ? usual : timesWithAllShields * usual;
}

ShieldAwardInfo Shields::CalculateAwards(const BinAwardInfo& fills, int matchLevel, int shieldsHeld,
                                         Engine::Random& random) const {
    ShieldAwardInfo award;
    award.shieldBinLevel = fills.binLevel;
    // With a limit of 3, 2 held and 4 fills, one shield is awarded and 3 fills go to coins.
    // Somebody above the limit gets 0, not a negative number.
    award.shieldsAwarded = std::clamp(GetMaxShields(matchLevel) - shieldsHeld, 0, fills.multiplier);
    award.coinAwardMultiplier = fills.multiplier - award.shieldsAwarded;
    // Returns before the draw, so random is left untouched when every shield finds a place.
    if (award.coinAwardMultiplier == 0) return award;
    // One draw serves all surplus shields. If it yields no element, the base stays 0.
    if (const WeightChanceElement* prize = shieldsToCoins.GetRandomElement(random))
        award.coinAwardBase = prize->value;
    return award;
}

}  // namespace Rules
