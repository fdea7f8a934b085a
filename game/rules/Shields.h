#pragma once

#include <vector>

#include "engine/data/Members.h"
#include "game/rules/BinRules.h"
#include "game/rules/WeightedChance.h"

namespace Game {

struct PlayerData;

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
    int slotStop = 0;             // where the reel stops to show the coins

    bool CoinsOnlyAwarded() const { return shieldsAwarded == 0 && coinAwardMultiplier > 0; }
};

// A shield blocks one attack on the player's park.
class Shields {
public:
    Shields();
    Shields(ShieldInfo info, WeightedChance coins);

    int GetMaxShields(int matchLevel) const;
    // The server's word.
    void SetMaxShields(int maxShields) { serverMaxShields = maxShields; }
    bool IsInventoryMaxed(const PlayerData& playerData) const;

    // 0 with the server, which tells the sizes later.
    int GetInitialBinSize() const;
    int GetLevelBinSize(int matchLevel) const;

    // Looks only; but a player who holds more shields than allowed loses those above.
    ShieldAwardInfo CalculateAwards(PlayerData& playerData) const;

private:
    ShieldInfo shieldInfo;
    WeightedChance shieldsToCoins;
    int serverMaxShields = 4;
};

}  // namespace Game
