/*
 * Answers from the table "RaidInfo" how large the raid bin is and how far the first prize may
 * grow, both by match level. Check keeps the bounds and the order of rows that these answers rely
 * on.
 */
#include "rules/RaidConfiguration.h"

#include "rules/Tables.h"

namespace Rules {

void RaidConfigurationData::Check() const {
    CheckBinSizes(binSizes, initialBinSize);
    // A raid takes a share of what is there, and a share of less would be nothing.
    ExpectAtLeast(100, minimumCoinsEligibleToBeRaided, "minimumCoinsEligibleToBeRaided");
    ExpectAtLeast(1, botMinAttackHours, "botMinAttackHours");
    // The lower bound is checked first, so the span between both is never reversed.
    ExpectAtLeast(botMinAttackHours, botMaxAttackHours, "botMaxAttackHours");
    ExpectAscending(maxPotentialPrizeMultipliers, &MaxPotentialPrizeMultiplier::matchLevel,
                    "maxPotentialPrizeMultipliers");
}

RaidConfiguration::RaidConfiguration() : RaidConfiguration(LoadTable<RaidConfigurationData>("RaidInfo")) {}

int RaidConfiguration::GetLevelBinSize(int matchLevel) const {
    return LevelBinSize(raidConfigurationData.binSizes, matchLevel, GetInitialBinSize());
}

int RaidConfiguration::GetMaxPotentialPrizeMultiplier(int matchLevel) const {
    using Row = MaxPotentialPrizeMultiplier;
    // With a default of 100 and one row of 150 from level 10, level 9 gets 100 and level 12 gets
    // 150.
    return ReachedValue(raidConfigurationData.maxPotentialPrizeMultipliers, &Row::matchLevel, matchLevel,
                        &Row::multiplierPercent, raidConfigurationData.defaultMaxPotentialPrizeMultiplier);
}

}  // namespace Rules
