/*
 * Counts what a player owns by kind of award, so that tests can add and subtract prizes and
 * compare the outcome. Now decides which kinds are counted; the operators change those counts and
 * never add a kind. Belongings that didn't start from Now, or from a copy of such, therefore stay
 * empty whatever is added.
 */
#include "tests/play/Belongings.h"

#include <ostream>

#include "game/state/GlobalManager.h"
#include "rules/Goods.h"

namespace Game {

Belongings Belongings::Now() {
    PlayerData& player = GlobalManager::Instance().playerData;
    const auto powerUps = [&](PreLevelPowerUpType type) {
        return player.powerUpData.GetPowerUpBalance(type);
    };
    Belongings own;
    own.counts = {{protos::AWARD_COINS, player.coins.Get()},
                  {protos::AWARD_TICKETS, player.tickets.Get()},
                  {protos::AWARD_ARCADE_TOKENS, player.arcadeCoins.Get()},
                  {protos::AWARD_DARTS, player.darts.Get()},
                  {protos::AWARD_WATER_GUNS, player.waterguns.Get()},
                  {protos::AWARD_MALLETS, player.mallets.Get()},
                  {protos::AWARD_TORNADOES, player.tornados.Get()},
                  {protos::AWARD_PRE_LEVEL_ROCKETS, powerUps(PreLevelPowerUpType::Rocket)},
                  {protos::AWARD_PRE_LEVEL_BOMBS, powerUps(PreLevelPowerUpType::Bomb)},
                  {protos::AWARD_PRE_LEVEL_COLOR_BOMBS, powerUps(PreLevelPowerUpType::ColorBomb)}};
    // Gains that are still waiting count as owned: 100 coins with 20 more waiting are 120. Kinds
    // without an entry above are passed over.
    for (const Gain& gain : GlobalManager::Instance().rewardsManager.Waiting()) {
        if (const auto known = own.counts.find(gain.kind); known != own.counts.end())
            known->second += gain.amount;
    }
    return own;
}

Belongings& Belongings::operator+=(const protos::PlayerAward& award) {
    // A chest may hold further chests, so each one inside goes through this same operator before
    // the award's own type is looked up.
    for (const protos::PlayerAward& inside : award.chest_data().content()) *this += inside;
    if (const auto known = counts.find(award.type()); known != counts.end())
        known->second += static_cast<int>(award.quantity());
    return *this;
}

Belongings& Belongings::operator+=(const Belongings& other) {
    for (auto& [kind, count] : counts) count += other.Of(kind);
    return *this;
}

Belongings& Belongings::operator-=(const Belongings& other) {
    // Nothing stops at zero: 30 less 50 is kept as -20. Of throws if the other side lacks a kind
    // that is counted here.
    for (auto& [kind, count] : counts) count -= other.Of(kind);
    return *this;
}

std::ostream& operator<<(std::ostream& out, const Belongings& own) {
    for (const auto& [kind, count] : own.counts)
        out << count << ' ' << Rules::AwardTypeToString(kind) << ", ";
    return out;
}

}  // namespace Game
