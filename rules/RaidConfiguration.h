#pragma once

#include <vector>

#include "engine/data/Members.h"
#include "rules/Bins.h"

namespace Rules {

// From this level on, the first prize may become so many percent of what it is.
struct MaxPotentialPrizeMultiplier {
    static auto Fields() {
        using Self = MaxPotentialPrizeMultiplier;
        return Engine::Members<&Self::matchLevel, &Self::multiplierPercent>();
    }
    int matchLevel = 0, multiplierPercent = 0;
};

struct RaidConfigurationData {
    static auto Fields() {
        using Self = RaidConfigurationData;
        return Engine::Members<&Self::initialBinSize, &Self::binSizes, &Self::minimumCoinsEligibleToBeRaided,
                               &Self::botsFromLevel, &Self::botMinAttackHours, &Self::botMaxAttackHours,
                               &Self::defaultMaxPotentialPrizeMultiplier,
                               &Self::maxPotentialPrizeMultipliers>();
    }
    void Check() const;

    int initialBinSize = 0;
    std::vector<BinSizeElement> binSizes;
    int minimumCoinsEligibleToBeRaided = 0;
    int botsFromLevel = 0;
    int botMinAttackHours = 0, botMaxAttackHours = 0;
    int defaultMaxPotentialPrizeMultiplier = 0;
    std::vector<MaxPotentialPrizeMultiplier> maxPotentialPrizeMultipliers;
};

// The rules of raids: a full raid bin lets the player look for another player's coins.
class RaidConfiguration {
public:
    RaidConfiguration();
    explicit RaidConfiguration(RaidConfigurationData data) : raidConfigurationData(std::move(data)) {}

    int GetInitialBinSize() const { return raidConfigurationData.initialBinSize; }
    int GetLevelBinSize(int matchLevel) const;
    // In percent. Promised to other programs.
    int GetMaxPotentialPrizeMultiplier(int matchLevel) const;

    // Players are left in peace before.
    int BotsFromLevel() const { return raidConfigurationData.botsFromLevel; }
    // Who holds fewer is left in peace.
    int MinimumCoinsEligibleToBeRaided() const {
        return raidConfigurationData.minimumCoinsEligibleToBeRaided;
    }
    float BotMinAttackHours() const { return static_cast<float>(raidConfigurationData.botMinAttackHours); }
    float BotMaxAttackHours() const { return static_cast<float>(raidConfigurationData.botMaxAttackHours); }

private:
    RaidConfigurationData raidConfigurationData;
};

}  // namespace Rules
