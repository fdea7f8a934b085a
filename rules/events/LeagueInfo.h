#pragma once

#include <vector>

#include "engine/data/Members.h"
#include "protocol/league.pb.h"

namespace Rules {

// What counts in the leagues, and what they bring: the file "league" of LiveEvents.
struct LeagueInfo {
    struct Points {
        static auto Fields() { return Engine::Members<&Points::win, &Points::hit, &Points::raid>(); }
        int win = 0, hit = 0, raid = 0;
    };
    struct Prize {
        static auto Fields() { return Engine::Members<&Prize::rank, &Prize::reward>(); }
        int rank = 0;  // the last that gets it
        protos::PlayerAward reward;
    };
    struct Division {
        static auto Fields() {
            using Self = Division;
            return Engine::Members<&Self::name, &Self::weight, &Self::maxPlayers, &Self::promotionPercentage,
                                   &Self::demotionPercentage, &Self::hourlyBonusMultiplier,
                                   &Self::purchasesBonusMultiplier, Engine::As("best_bot", &Self::bestBot),
                                   &Self::rewards>();
        }
        void Check() const;

        // Where a rank leads when the league ends.
        protos::LeagueResult ResultOf(int rank) const;
        // Nothing for the last ones.
        const protos::PlayerAward& RewardOf(int rank) const;

        protos::LeagueDivision name{};
        int weight = 0;
        int maxPlayers = 0;  // in a group
        // As parts of it: 0.2 of 15 are three.
        float promotionPercentage = 0, demotionPercentage = 0;
        // By how much it raises the player's free tickets, and what they buy: 0.04 is 4 %.
        float hourlyBonusMultiplier = 0, purchasesBonusMultiplier = 0;
        int bestBot = 0;
        std::vector<Prize> rewards;
    };

    static auto Fields() { return Engine::Members<&LeagueInfo::points, &LeagueInfo::divisions>(); }
    void Check() const;

    // One that isn't there any more leads back to the lowest.
    const Division& Find(int division) const;
    // Where a player goes on from there.
    const Division& After(const Division& division, protos::LeagueResult result) const;

    Points points;
    std::vector<Division> divisions;  // the lowest first
};

}  // namespace Rules
