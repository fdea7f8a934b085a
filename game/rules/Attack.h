#pragma once

#include <optional>
#include <vector>

#include "engine/data/Members.h"
#include "game/rules/BinRules.h"
#include "game/rules/WeightedChance.h"

namespace Game {

struct PlayerData;
class StarProgressionTrail;

struct AttackInfo {
    static auto Fields() {
        using Self = AttackInfo;
        return Engine::Members<&Self::initialBinSize, &Self::binSizes, &Self::itemAttackLimits,
                               &Self::botMinAttackHours, &Self::botMaxAttackHours>();
    }
    void Check() const;

    int initialBinSize = 0;
    std::vector<BinSizeElement> binSizes;
    std::vector<int> itemAttackLimits;  // of each building in a section, while the player is away
    int botMinAttackHours = 0, botMaxAttackHours = 0;
};

struct AttackResult {
    bool success = false;
    int coinAward = 0;
};

// A full attack bin lets the player shut down a building in another park.
class Attack {
public:
    Attack();
    Attack(AttackInfo info, WeightedChance outcomes);

    // 0 with the server, which tells the sizes later.
    int GetInitialBinSize() const;
    int GetLevelBinSize(int matchLevel) const;
    // After a payout the bin takes the size that the player's level, or the server, asks for.
    void SetNewBinSize(PlayerData& playerData);
    // The size that the server wants from then on; 0 is no change.
    int binSizeChanged = 0;

    // Against a bot, luck decides.
    std::optional<AttackResult> GetBotAttackResult(const StarProgressionTrail& trail) const;
    // How many attacks the building at this place takes while the player is away.
    int GetAttackLimitForItem(std::size_t index) const;

    const AttackInfo& Info() const { return attackInfo; }

private:
    AttackInfo attackInfo;
    WeightedChance botAttackWeights;
};

}  // namespace Game
