/*
 * Lets other players and bots attack and raid a park, and tells its owner in the news. The public
 * methods decide whether a visit may happen; Attack and Raid then change the player and add the
 * news without asking again. How often players have come is counted from the news, but for bots
 * CatchUp counts within one absence. DrawWaits sets when bots come next, and CatchUp plays through
 * the times that have passed since.
 */
#include "backend/game/Visits.h"

#include "protocol/news.pb.h"
#include "rules/AllBuilt.h"
#include "rules/Visits.h"

namespace Backend {

std::optional<bool> Visits::AttackByPlayer(GamePlayer& player, const std::string& visitor, std::size_t place,
                                           Engine::DateTime at) {
    // Nothing can be broken where nothing stands.
    if (place >= player.buildings.size() || player.buildings[place].level == 0) return true;
    // The limit is for all players together: where an attraction has a limit of 2 and the news
    // count 2 attacks, the next one gets none. Beginners are sorted out first, without asking the
    // news.
    const bool isInPeace = player.matchLevel < rules.attack.BotsFromLevel() ||
                           news.AttacksByPlayers({player.tenant, player.id}, place, at) >=
                               rules.attack.GetAttackLimitForItem(place);
    if (isInPeace) return {};
    return Attack(player, visitor, place, at);
}

void Visits::RaidByPlayer(GamePlayer& player, const std::string& visitor, Engine::DateTime at) {
    const int raids = news.RaidsByPlayers({player.tenant, player.id}, at);
    if (MayBeRaided(player) && raids < Rules::Visits::mostRaidsOfOneAbsence) Raid(player, visitor, at);
}

bool Visits::Attack(GamePlayer& player, const std::string& visitor, std::size_t place, Engine::DateTime at) {
    const bool isBlocked = player.shields > 0;
    // A shield is spent in place of the building, and the attacker isn't noted there. The news
    // come either way, and their type is seen from the visitor's side: blocked is a loss.
    if (isBlocked) {
        --player.shields;
    } else {
        player.buildings[place].TakeHit();
        player.attackers[place] = visitor;
    }
    news.Add({player.tenant, player.id},
             {.visitor = visitor,
              .type = isBlocked ? protos::NEWS_ATTACK_LOSE : protos::NEWS_ATTACK_WIN,
              .place = static_cast<int>(place),
              .at = at});
    return !isBlocked;
}

void Visits::Raid(GamePlayer& player, const std::string& visitor, Engine::DateTime at) {
    // Drawn once, so that the coins, the stolen sum and the news all speak of the same amount.
    const int taken = rules.bots.DrawStolenCoins(player.coins, random);
    player.coins -= taken;
    Change(player.stolen, taken);
    news.Add({player.tenant, player.id},
             {.visitor = visitor, .type = protos::NEWS_RAID, .coins = taken, .at = at});
}

std::optional<bool> Visits::AttackOneOf(GamePlayer& player, std::vector<int>& limits, Engine::DateTime at) {
    if (player.matchLevel < rules.attack.BotsFromLevel()) return {};
    std::vector<std::size_t> places;
    // Needs a limit for each building, by the same index. Levels 2, 0, 1 with limits 1, 3, 0 leave
    // only place 0 to draw from.
    for (std::size_t place = 0; place < player.buildings.size(); ++place) {
        if (player.buildings[place].level > 0 && limits[place] > 0) places.push_back(place);
    }
    if (places.empty()) return {};
    const std::size_t place = places[static_cast<std::size_t>(random.Int(static_cast<int>(places.size())))];
    // A blocked attack uses up the limit as well.
    --limits[place];
    return Attack(player, neighbours.DrawBot(), place, at);
}

bool Visits::AttackByBot(GamePlayer& player, Engine::DateTime at) {
    // One attack on whichever building stands. A blocked one still counts as a visit here, since
    // only none turns into false.
    std::vector<int> once(player.buildings.size(), 1);
    return AttackOneOf(player, once, at).has_value();
}

// Holds for players and bots alike. Whoever has built everything is left alone, however many coins
// they have.
bool Visits::MayBeRaided(const GamePlayer& player) const {
    return !Rules::IsAllBuilt(player.park, rules.parks) && player.matchLevel >= rules.raids.BotsFromLevel() &&
           player.coins >= rules.raids.MinimumCoinsEligibleToBeRaided();
}

bool Visits::RaidByBot(GamePlayer& player, Engine::DateTime at) {
    if (!MayBeRaided(player)) return false;
    Raid(player, neighbours.DrawBot(), at);
    return true;
}

void Visits::DrawWaits(GamePlayer& player, Engine::DateTime now) {
    player.attackedNextAt = now + Rules::Visits::DrawWait(rules.attack, random);
    player.raidedNextAt = now + Rules::Visits::DrawWait(rules.raids, random);
}

void Visits::CatchUp(GamePlayer& player, Engine::DateTime now) {
    // They were still there when somebody would have come, and nobody saw them leave.
    if (std::min(player.attackedNextAt, player.raidedNextAt) < player.seenAt)
        DrawWaits(player, player.seenAt);
    std::vector<int> limits;
    for (std::size_t place = 0; place < player.buildings.size(); ++place)
        limits.push_back(rules.attack.GetAttackLimitForItem(place));
    // Only attacks that break something count as hits. Blocked ones cost a shield and some of the
    // place's limit instead, so the loop still comes to an end.
    for (int hits = 0; hits < Rules::Visits::mostHitsOfOneAbsence && player.attackedNextAt != never &&
                       player.attackedNextAt <= now;) {
        // The visit is dated to when it was due, not to the return, so the news spread over the
        // absence.
        const std::optional<bool> isHit = AttackOneOf(player, limits, player.attackedNextAt);
        if (!isHit) break;
        hits += *isHit ? 1 : 0;
        player.attackedNextAt = player.attackedNextAt + Rules::Visits::DrawWait(rules.attack, random);
    }
    // The raid itself is the last condition, so it happens only when one is due and there is room
    // for it. When it fails, as with too few coins, the loop ends.
    for (int raids = 0; raids < Rules::Visits::mostRaidsOfOneAbsence && player.raidedNextAt != never &&
                        player.raidedNextAt <= now && RaidByBot(player, player.raidedNextAt);
         ++raids) {
        player.raidedNextAt = player.raidedNextAt + Rules::Visits::DrawWait(rules.raids, random);
    }
    // Both waits start anew from now. Visits that the limits above have cut off are not made up
    // for later.
    DrawWaits(player, now);
}

}  // namespace Backend
