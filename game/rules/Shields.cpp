/*
 * Turns fills of the shield bin into shields up to the player's limit, and into coins for the
 * rest. The limit and the bin sizes depend on the match level unless the server is in use.
 * CalculateAwards hands its result back in a ShieldAwardInfo, and adding the shields and coins or
 * storing the new bin level is left to the caller.
 */
#include "game/rules/Shields.h"

#include <algorithm>
#include <cstdlib>

#include "engine/core/Journal.h"
#include "game/rules/Tables.h"
#include "game/server/ServerWrapper.h"
#include "game/state/PlayerData.h"

namespace Game {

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
    // One limit holds for every match level here, and it is 4 until SetMaxShields is called.
    if (ServerWrapper::UseServer) return serverMaxShields;
    return ReachedValue(shieldInfo.shieldUnlocks, &ShieldUnlock::matchLevel, matchLevel,
                        &ShieldUnlock::maxShields, shieldInfo.defaultMaxShields);
}

bool Shields::IsInventoryMaxed(const PlayerData& playerData) const {
    // Holding more than the limit counts as full too, which can happen until CalculateAwards trims
    // the surplus.
    return playerData.shields.Balance() >= GetMaxShields(playerData.matchLevel.Balance());
}

int Shields::GetInitialBinSize() const { return ServerWrapper::UseServer ? 0 : shieldInfo.initialBinSize; }

int Shields::GetLevelBinSize(int matchLevel) const {
    if (ServerWrapper::UseServer) return shieldInfo.initialBinSize;
    return LevelBinSize(shieldInfo.binSizes, matchLevel, shieldInfo.initialBinSize);
}

ShieldAwardInfo Shields::CalculateAwards(PlayerData& playerData) const {
    const BinAwardInfo fills = BinAwardInfo::CalculateAwards(playerData.shieldsBinLevel.Balance(),
                                                             playerData.shieldsBinLevelDelta.Balance(),
                                                             playerData.shieldBinSize.Balance());
    ShieldAwardInfo award;
    // Set before the early return, so the caller learns the bin's new level even when it didn't
    // fill.
    award.shieldBinLevel = fills.binLevel;
    if (fills.multiplier == 0) return award;

    const int max = GetMaxShields(playerData.matchLevel.Balance());
    const int held = playerData.shields.Balance();
    if (held > max) {
        Engine::LogError("shields are greater than max:" + std::to_string(held) +
                         " max:" + std::to_string(max));
        // The trim has to come before the subtraction below: with 5 held and a limit of 4, that
        // would award -1 shields and one coin prize too many.
        playerData.shields.Set(max);
    }
    // With a limit of 4, 3 held and 3 fills, one shield is awarded and 2 are left over for coins.
    award.shieldsAwarded = std::min(max - playerData.shields.Balance(), fills.multiplier);
    award.coinAwardMultiplier = fills.multiplier - award.shieldsAwarded;
    if (award.coinAwardMultiplier == 0) return award;
    // A single draw sets the base for all the leftover shields. If nothing is drawn, the base and
    // the stop stay 0 though the multiplier doesn't.
    if (const WeightChanceElement* prize = shieldsToCoins.GetRandomElement()) {
        award.coinAwardBase = prize->value;
        // The identifier has to begin with a number, since atoi gives 0 for other text.
        award.slotStop = std::atoi(prize->identifier.c_str());
    }
    return award;
}

}  // namespace Game
