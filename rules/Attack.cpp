/*
 * Looks up the size of the attack bin and the limits on attacks, and draws how an attack on a bot
 * ends. The settings come from one table and the weighted outcomes from another.
 */
#include "rules/Attack.h"

#include "rules/StarProgressionTrail.h"
#include "rules/Tables.h"

namespace Rules {

void AttackInfo::Check() const {
    CheckBinSizes(binSizes, initialBinSize);
    for (const int limit : itemAttackLimits) ExpectAtLeast(0, limit, "itemAttackLimits");
    ExpectAtLeast(1, botMinAttackHours, "botMinAttackHours");
    // Its lower bound is the other limit, so the range of hours can't be turned round.
    ExpectAtLeast(botMinAttackHours, botMaxAttackHours, "botMaxAttackHours");
}

Attack::Attack() : Attack(LoadTable<AttackInfo>("AttackInfo"), WeightedChance::Load("BotAttackWeights")) {}

Attack::Attack(AttackInfo info, WeightedChance outcomes)
    : attackInfo(std::move(info)),
      botAttackWeights(std::move(outcomes)) {}

int Attack::GetLevelBinSize(int matchLevel) const {
    return LevelBinSize(attackInfo.binSizes, matchLevel, attackInfo.initialBinSize);
}

AttackResult Attack::GetBotAttackResult(const StarProgressionTrail& trail, Engine::Random& random) const {
    const WeightChanceElement* drawn = botAttackWeights.GetRandomElement(random);
    // Only a drawn 1 is a success. Without a draw the attack fails, and trail still sets its
    // reward.
    const bool success = drawn && drawn->value == 1;
    return {success, trail.GetShutDownBaseReward(success)};
}

int Attack::GetAttackLimitForItem(std::size_t index) const {
    return index < attackInfo.itemAttackLimits.size() ? attackInfo.itemAttackLimits[index] : 0;
}

}  // namespace Rules
