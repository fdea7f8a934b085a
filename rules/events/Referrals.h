#pragma once

#include <string>
#include <vector>

#include "engine/data/Json.h"
#include "engine/data/Members.h"

namespace protos {
class PlayerAwards;
}

namespace Rules {

// What players get for friends who join by their invitation: the file "friends_referral" of LiveEvents, which
// games are told as it stands. Its milestones are a round: after the last one, the first follows again.
struct Referrals {
    struct Goods {
        static auto Fields() { return Engine::Members<&Goods::type, &Goods::quantity>(); }
        std::string type;  // by its name; see Goods.h
        int quantity = 0;
    };
    struct Prize : Goods {
        static auto Fields() { return Goods::Fields() + Engine::Members<&Prize::chestId>(); }
        int chestId = 0;  // where it is one
    };
    struct Milestone {
        static auto Fields() { return Engine::Members<&Milestone::requiredCriteria, &Milestone::rewards>(); }
        int requiredCriteria = 0;    // so many friends in this round
        std::vector<Prize> rewards;  // the first counts; a single one may stand as "reward"
    };
    struct Chest {
        static auto Fields() { return Engine::Members<&Chest::chestId, &Chest::type, &Chest::content>(); }
        int chestId = 0;
        std::string type;
        std::vector<Goods> content;
    };
    static auto Fields() {
        using Self = Referrals;
        return Engine::Members<&Self::levelToTriggerReferral, &Self::milestones, &Self::chests>();
    }
    void Check() const;

    // How many friends make a round.
    int LastMilestone() const { return milestones.empty() ? 0 : milestones.back().requiredCriteria; }
    // The next one whose prize can be claimed by who has won so many friends, and was paid for so many of
    // them. -1 for none.
    int NextUnclaimed(int eligible, int claimed) const;
    // For how many friends the player was paid once they have that prize as well.
    int ClaimedWith(int milestone, int claimed) const;
    // How often its prize waits to be claimed.
    int TimesUnclaimed(int milestone, int eligible, int claimed) const;

    // Whoever has built everything gets tickets in place of coins.
    protos::PlayerAwards PrizeOf(int milestone, bool isAllBuilt) const;

    // The level at which a friend begins to count.
    int levelToTriggerReferral = 0;
    std::vector<Milestone> milestones;
    std::vector<Chest> chests;
};

void ReadFrom(const Engine::Json& json, Referrals::Milestone& milestone);

}  // namespace Rules
