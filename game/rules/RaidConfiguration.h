/*
 * Keeps the table of raid rules and hands its values out read-only: bin sizes, the coin threshold
 * and the bounds of the bots' attack hours.
 */
#pragma once

#include <vector>

#include "engine/data/Members.h"
#include "game/rules/BinRules.h"

namespace Game {

struct RaidConfigurationData {
    static auto Fields() {
        using Self = RaidConfigurationData;
        return Engine::Members<&Self::initialBinSize, &Self::binSizes, &Self::minimumCoinsEligibleToBeRaided,
                               &Self::botMinAttackHours, &Self::botMaxAttackHours>();
    }
    void Check() const;

    int initialBinSize = 0;
    std::vector<BinSizeElement> binSizes;
    int minimumCoinsEligibleToBeRaided = 0;
    int botMinAttackHours = 0, botMaxAttackHours = 0;
};

// The rules of raids: a full raid bin lets the player look for another player's coins.
class RaidConfiguration {
public:
    RaidConfiguration();
    // Takes the data by value and moves it in, so the rules keep a copy of their own that a caller
    // can't change later.
    explicit RaidConfiguration(RaidConfigurationData data) : raidConfigurationData(std::move(data)) {}

    // Gives the table's number whether or not a server is in use, unlike
    // Attack::GetInitialBinSize, which answers 0 with one.
    int GetLocalInitialBinSize() const { return raidConfigurationData.initialBinSize; }
    int GetLevelBinSize(int matchLevel) const;

    // Who holds fewer is left in peace.
    int MinimumCoinsEligibleToBeRaided() const {
        return raidConfigurationData.minimumCoinsEligibleToBeRaided;
    }
    // The table holds whole hours; as float, a caller's arithmetic between the two bounds isn't
    // cut to whole hours.
    float BotMinAttackHours() const { return static_cast<float>(raidConfigurationData.botMinAttackHours); }
    float BotMaxAttackHours() const { return static_cast<float>(raidConfigurationData.botMaxAttackHours); }

private:
    RaidConfigurationData raidConfigurationData;
};

}  // namespace Game
