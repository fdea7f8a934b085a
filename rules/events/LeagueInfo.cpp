/*
 * Checks the league's table and answers what a final rank means. ResultOf turns a rank into a
 * move, After follows that move to a neighbouring division, and RewardOf finds the prize. They
 * build on the order that Check demands of divisions and prizes.
 */
#include "rules/events/LeagueInfo.h"

#include <algorithm>
#include <cmath>

#include "rules/Tables.h"

namespace Rules {

void LeagueInfo::Division::Check() const {
    DataReader::Expect(name != protos::LEAGUE_DIVISION_UNKNOWN, "name: each has one");
    ExpectAtLeast(2, maxPlayers, "maxPlayers");
    ExpectAtLeast(0, bestBot, "best_bot");
    DataReader::Expect(
        promotionPercentage >= 0 && demotionPercentage >= 0 && promotionPercentage + demotionPercentage <= 1,
        "nobody can move up and down at once");
    DataReader::Expect(hourlyBonusMultiplier >= 0 && purchasesBonusMultiplier >= 0,
                       "no league takes anything away");
    ExpectAscending(rewards, &Prize::rank, "rewards");
}

void LeagueInfo::Check() const {
    DataReader::Expect(!divisions.empty(), "divisions: there must be one");
    DataReader::Within("divisions", [this] { std::ranges::for_each(divisions, &Division::Check); });
    ExpectAscending(divisions, &Division::weight, "divisions: weight");
}

// With 15 players and 0.2 for both parts, ranks 1 to 3 move up and 13 to 15 move down. It reckons
// with a full group, however many really played. Rounding can make the parts overlap: at 0.5 each
// both are 8, and rank 8 moves up because that is tested first.
protos::LeagueResult LeagueInfo::Division::ResultOf(int rank) const {
    const auto partOf = [this](float part) {
        return static_cast<int>(std::lround(part * static_cast<float>(maxPlayers)));
    };
    if (rank <= partOf(promotionPercentage)) return protos::LEAGUE_RESULT_PROMOTED;
    return rank > maxPlayers - partOf(demotionPercentage) ? protos::LEAGUE_RESULT_DEMOTED
                                                          : protos::LEAGUE_RESULT_STAYED;
}

const protos::PlayerAward& LeagueInfo::Division::RewardOf(int rank) const {
    // With prizes for ranks 1, 3 and 10, rank 2 gets the one for 3, and rank 11 gets an empty
    // award.
    const auto prize = std::ranges::lower_bound(rewards, rank, {}, &Prize::rank);
    return prize == rewards.end() ? protos::PlayerAward::default_instance() : prize->reward;
}

const LeagueInfo::Division& LeagueInfo::Find(int division) const {
    const auto known = std::ranges::find(divisions, division, &Division::name);
    return known == divisions.end() ? divisions.front() : *known;
}

// The division must be an element of this table, as Find returns it, and not a copy: its address
// tells its neighbours. At either end of the list the player stays.
const LeagueInfo::Division& LeagueInfo::After(const Division& division, protos::LeagueResult result) const {
    if (result == protos::LEAGUE_RESULT_PROMOTED && &division != &divisions.back()) return *(&division + 1);
    if (result == protos::LEAGUE_RESULT_DEMOTED && &division != &divisions.front()) return *(&division - 1);
    return division;
}

}  // namespace Rules
