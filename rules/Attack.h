#pragma once

#include <vector>

#include "engine/data/Members.h"
#include "rules/Bins.h"
#include "rules/WeightedChance.h"

namespace Rules {

class StarProgressionTrail;

struct AttackInfo {
    static auto Fields() {
        using Self = AttackInfo;
        return Engine::Members<&Self::initialBinSize, &Self::binSizes, &Self::itemAttackLimits,
                               &Self::botsFromLevel, &Self::botMinAttackHours, &Self::botMaxAttackHours>();
    }
    void Check() const;

    int initialBinSize = 0;
    std::vector<BinSizeElement> binSizes;
    std::vector<int> itemAttackLimits;  // of each building in a section, while the player is away
    int botsFromLevel = 0;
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

    int GetInitialBinSize() const { return attackInfo.initialBinSize; }
    int GetLevelBinSize(int matchLevel) const;

    // Against a bot, luck decides.
    AttackResult GetBotAttackResult(const StarProgressionTrail& trail, Engine::Random& random) const;
    // Players are left in peace before.
    int BotsFromLevel() const { return attackInfo.botsFromLevel; }
    int BotMinAttackHours() const { return attackInfo.botMinAttackHours; }
    int BotMaxAttackHours() const { return attackInfo.botMaxAttackHours; }
    // How many attacks the building at this place takes while the player is away.
    int GetAttackLimitForItem(std::size_t index) const;

private:
    AttackInfo attackInfo;
    WeightedChance botAttackWeights;
};

}  // namespace Rules
