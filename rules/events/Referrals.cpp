/*
 * Reckons which referral prizes a player can claim and builds them. Two running totals drive it:
 * friends won and friends already paid for, both counted across rounds. NextUnclaimed finds the
 * milestone after the paid total, ClaimedWith gives the new total once it is claimed, and PrizeOf
 * makes the award. Check makes sure that a round isn't empty and that a chest can be found.
 */
#include "rules/events/Referrals.h"

#include <algorithm>

#include "protocol/reward.pb.h"
#include "rules/AllBuilt.h"
#include "rules/Goods.h"
#include "rules/Tables.h"

namespace Rules {

namespace {

// Coins are exchanged at coinsForATicket. The division rounds down, so a small sum still brings
// one ticket rather than none.
protos::PlayerAward AwardOf(const Referrals::Goods& goods, bool isAllBuilt) {
    protos::PlayerAward award;
    award.set_type(GetRewardType(goods.type));
    award.set_quantity(goods.quantity);
    if (award.type() == protos::AWARD_COINS && isAllBuilt) {
        award.set_type(protos::AWARD_TICKETS);
        award.set_quantity(std::max(1, goods.quantity / coinsForATicket));
    }
    return award;
}

void CheckGoods(const Referrals::Goods& goods) {
    DataReader::Expect(GetRewardType(goods.type) != protos::AWARD_UNKNOWN, "type: no such goods");
    ExpectAtLeast(1, goods.quantity, "quantity");
}

}  // namespace

void ReadFrom(const Engine::Json& json, Referrals::Milestone& milestone) {
    DataReader().ReadFields(json, milestone);
    // A single reward goes behind those of the list, so where both are given, the list's first one
    // counts.
    if (json.contains("reward")) DataReader().Read(json["reward"], milestone.rewards.emplace_back());
}

void Referrals::Check() const {
    ExpectAtLeast(1, levelToTriggerReferral, "levelToTriggerReferral");
    DataReader::Expect(!milestones.empty(), "milestones: there must be one");
    ExpectAscending(milestones, &Milestone::requiredCriteria, "milestones");
    ExpectAtLeast(1, milestones, &Milestone::requiredCriteria, "milestones: requiredCriteria");
    for (const Milestone& milestone : milestones) {
        DataReader::Expect(!milestone.rewards.empty(), "milestones: each must bring something");
        // Only the first is checked because PrizeOf pays no other.
        const Prize& prize = milestone.rewards.front();
        CheckGoods(prize);
        DataReader::Expect(GetRewardType(prize.type) != protos::AWARD_CHEST ||
                               std::ranges::count(chests, prize.chestId, &Chest::chestId) == 1,
                           "chestId: there must be one such chest");
    }
    for (const Chest& chest : chests) {
        DataReader::Expect(GetChestType(chest.type) != protos::CHEST_UNKNOWN, "chests: each has a type");
        std::ranges::for_each(chest.content, CheckGoods);
    }
}

// With milestones at 3, 5 and 10 and 13 friends paid for, 3 of this round are paid. The next is
// the one at 5, and it can be claimed from 15 friends on. The remainder is below the last
// milestone, so the search finds one, and after a full round it starts at the first again.
int Referrals::NextUnclaimed(int eligible, int claimed) const {
    if (LastMilestone() < 1) return -1;
    const auto next =
        std::ranges::upper_bound(milestones, claimed % LastMilestone(), {}, &Milestone::requiredCriteria);
    const auto milestone = static_cast<int>(next - milestones.begin());
    return ClaimedWith(milestone, claimed) <= eligible ? milestone : -1;
}

// Full rounds paid for, plus the friends this milestone needs: 13 paid in rounds of 10 become 15
// with the milestone at 5. The round must not be 0, as it divides.
int Referrals::ClaimedWith(int milestone, int claimed) const {
    return claimed - claimed % LastMilestone() + milestones.at(milestone).requiredCriteria;
}

int Referrals::TimesUnclaimed(int milestone, int eligible, int claimed) const {
    const int round = LastMilestone(), needed = milestones.at(milestone).requiredCriteria;
    if (round < 1) return 0;
    // In rounds of 10, 15 friends reach the milestone at 5 twice, and 3 friends don't reach it.
    // The last milestone is counted by full rounds alone, since a remainder never gets that far.
    const auto timesReached = [&](int friends) { return friends / round + (friends % round >= needed); };
    return timesReached(eligible) - timesReached(claimed);
}

protos::PlayerAwards Referrals::PrizeOf(int milestone, bool isAllBuilt) const {
    protos::PlayerAwards prize;
    const std::vector<Prize>& rewards = milestones.at(milestone).rewards;
    if (rewards.empty()) return prize;
    protos::PlayerAward& award = *prize.add_awards() = AwardOf(rewards.front(), isAllBuilt);
    const auto chest = std::ranges::find(chests, rewards.front().chestId, &Chest::chestId);
    // The chest's id means something only if the award is a chest; other awards are done here.
    if (award.type() != protos::AWARD_CHEST || chest == chests.end()) return prize;
    protos::ChestData& data = *award.mutable_chest_data();
    data.set_chest_id(chest->chestId);
    data.set_type(GetChestType(chest->type));
    for (const Goods& inside : chest->content) {
        const protos::PlayerAward goods = AwardOf(inside, isAllBuilt);
        // Goods of one type share an entry. The search goes by the type after the exchange, so
        // coins and tickets in one chest add up to a single entry of tickets once all is built.
        const auto same =
            std::ranges::find(*data.mutable_content(), goods.type(), &protos::PlayerAward::type);
        if (same == data.mutable_content()->end()) {
            *data.add_content() = goods;
        } else {
            same->set_quantity(same->quantity() + goods.quantity());
        }
    }
    return prize;
}

}  // namespace Rules
