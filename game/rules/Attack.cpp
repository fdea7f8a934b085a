/*
 * Chooses the size of the attack bin, draws the outcome of attacks on bots and looks up how many
 * attacks a building takes. After a payout the size comes from binSizeChanged when the server is
 * in use, otherwise from the player's match level.
 */
#include "game/rules/Attack.h"

#include <utility>

#include "engine/core/Journal.h"
#include "game/rules/StarProgressionTrail.h"
#include "game/rules/Tables.h"
#include "game/server/ServerWrapper.h"
#include "game/state/PlayerData.h"

namespace Game {

void AttackInfo::Check() const {
    CheckBinSizes(binSizes, initialBinSize);
    for (const int limit : itemAttackLimits) ExpectAtLeast(0, limit, "itemAttackLimits");
    ExpectAtLeast(1, botMinAttackHours, "botMinAttackHours");
    // The minimum serves as the lower bound here, so the two can't be reversed; equal values pass.
    ExpectAtLeast(botMinAttackHours, botMaxAttackHours, "botMaxAttackHours");
}

Attack::Attack() : Attack(LoadTable<AttackInfo>("AttackInfo"), WeightedChance::Load("BotAttackWeights")) {}

Attack::Attack(AttackInfo info, WeightedChance outcomes)
    : attackInfo(std::move(info)),
      botAttackWeights(std::move(outcomes)) {}

int Attack::GetInitialBinSize() const { return ServerWrapper::UseServer ? 0 : attackInfo.initialBinSize; }

int Attack::GetLevelBinSize(int matchLevel) const {
    if (ServerWrapper::UseServer) return attackInfo.initialBinSize;
    return LevelBinSize(attackInfo.binSizes, matchLevel, attackInfo.initialBinSize);
}

void Attack::SetNewBinSize(PlayerData& playerData) {
    // The exchange reads the server's size and clears it in one step, so one message changes the
    // bin once. Later calls get 0 and leave the bin as it is.
    const int size = ServerWrapper::UseServer ? std::exchange(binSizeChanged, 0)
                                              : GetLevelBinSize(playerData.matchLevel.Balance());
    if (size == 0) return;
    Engine::Log("prev attack bin size:" + std::to_string(playerData.attackBinSize.Balance()));
    playerData.attackBinSize.Set(size);
    Engine::Log("new attack bin size:" + std::to_string(size));
}

std::optional<AttackResult> Attack::GetBotAttackResult(const StarProgressionTrail& trail) const {
    const WeightChanceElement* drawn = botAttackWeights.GetRandomElement();
    if (!drawn) return std::nullopt;
    const bool success = drawn->value == 1;
    return AttackResult{success, trail.GetShutDownBaseReward(success)};
}

int Attack::GetAttackLimitForItem(std::size_t index) const {
    // A place past the end of the list takes no attacks: with limits 2 and 1, index 1 gives 1 and
    // index 2 gives 0.
    return index < attackInfo.itemAttackLimits.size() ? attackInfo.itemAttackLimits[index] : 0;
}

}  // namespace Game
