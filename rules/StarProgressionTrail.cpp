/*
 * Works out what a count of stars has opened. Reached counts the steps at or below maxStars in an
 * ascending list; the milestones, a card's shown upgrades and its hidden ones are all searched
 * that way, and the other methods turn that count into pointers, flags or amounts. The info has to
 * pass Check first, since the search needs ascending rows and the percentage a divisor above 0.
 * Pointers handed out lead into the info, so they last only as long as it stays unchanged.
 */
#include "rules/StarProgressionTrail.h"

#include <algorithm>

#include "rules/Goods.h"
#include "rules/Tables.h"

namespace Rules {

void StarProgressionInfo::Check() const {
    ExpectAscending(progression, &Progression::stars, "progression");
    ExpectAtLeast(1, progression, &Progression::stars, "progression: stars");
    // Every rule that asks a card finds it.
    for (int id = static_cast<int>(StarProgressionTrailRewardType::RewardsCalendar);
         id <= static_cast<int>(StarProgressionTrailRewardType::ShieldsUpgrade); ++id) {
        const auto type = static_cast<StarProgressionTrailRewardType>(id);
        const std::string name = "cards: " + std::string(Engine::NameOf(type));
        ExpectAtLeast(1, static_cast<int>(std::ranges::count(cards, type, &Card::id)), name.c_str());
    }
    for (const Card& card : cards) {
        DataReader::Within("cards: " + std::string(Engine::NameOf(card.id)), [&] {
            ExpectAtLeast(1, static_cast<int>(card.upgrades.size()), "upgrades: their number");
            ExpectAscending(card.upgrades, &CardUpgrade::stars, "upgrades");
            ExpectAscending(card.invisibleUpgrades, &CardUpgrade::stars, "invisibleUpgrades");
        });
    }
    // A milestone that raises a card comes with that card's upgrade.
    for (const Progression& milestone : progression) {
        if (!StarProgressionTrail::IsRewardCard(milestone.reward)) continue;
        // Needs no test for the end: the loop above has thrown unless each id from RewardsCalendar
        // to ShieldsUpgrade has a card.
        const auto card = std::ranges::find(cards, milestone.reward, &Card::id);
        const std::string name = "progression: the card's upgrade at " + std::to_string(milestone.stars);
        // A milestone at 40 stars that raises BuildCoins needs a BuildCoins upgrade at exactly 40,
        // or the milestone and the amount paid would change at different times.
        ExpectAtLeast(
            1, static_cast<int>(std::ranges::count(card->upgrades, milestone.stars, &CardUpgrade::stars)),
            name.c_str());
    }
}

template <class Step>
std::size_t StarProgressionTrail::Reached(const std::vector<Step>& steps) const {
    // The search stops at the first step above maxStars, so one that is met exactly counts: steps
    // at 10, 20 and 30 with maxStars 20 give 2.
    return std::ranges::upper_bound(steps, maxStars, {}, &Step::stars) - steps.begin();
}

int StarProgressionTrail::CurrentAmount(RewardType rewardType, std::size_t place) const {
    // A locked card pays 0, as does a place that its upgrade lacks, so callers needn't tell these
    // cases apart.
    const CardUpgrade* upgrade = GetCurrentUpgradeFromCard(rewardType);
    return upgrade ? upgrade->Amount(place) : 0;
}

int StarProgressionTrail::GetMatch3CoinsBaseReward() const {
    return CurrentAmount(RewardType::BuildCoins, 0);
}

int StarProgressionTrail::GetShutDownBaseReward(bool success) const {
    return CurrentAmount(RewardType::ShutDownCoins, success ? 1 : 0);
}

int StarProgressionTrail::GetRaidBaseReward(Engine::Random& random) const {
    const CardUpgrade* hidden = GetCurrentInvisibleUpgradeFromCard(RewardType::RaidCoins);
    const int most = CurrentAmount(RewardType::RaidCoins, 0);
    // With 101 as the most, the bounds are 50 and 102, for the half is rounded down. The hidden
    // upgrade has star thresholds of its own and is added whole, outside the draw.
    return (hidden ? hidden->Amount() : 0) + random.Int(most / 2, most + 1);
}

int StarProgressionTrail::GetDailyRewardTicketPercentage() const {
    return CurrentAmount(RewardType::RewardsCalendar, 0);
}

int StarProgressionTrail::GetDailyRewardCoinPercentage() const {
    return CurrentAmount(RewardType::RewardsCalendar, 1);
}

bool StarProgressionTrail::IsFeatureUnlock(RewardType rewardType) const {
    return GetCurrentUpgradeFromCard(rewardType) != nullptr;
}

std::pair<const Progression*, const Progression*> StarProgressionTrail::GetLastAndNextProgressionMilestones()
    const {
    const std::vector<Progression>& milestones = starProgressionInfo.progression;
    const std::size_t reached = Reached(milestones);
    return {reached > 0 ? &milestones[reached - 1] : nullptr,
            reached < milestones.size() ? &milestones[reached] : nullptr};
}

protos::AwardType StarProgressionTrail::ConvertIntoAwardType(RewardType rewardType) {
    return GetRewardType(Engine::NameOf(rewardType));
}

bool StarProgressionTrail::IsProgressionMilestoneReached() const {
    const Progression* last = GetLastAndNextProgressionMilestones().first;
    // Holds just while maxStars equals a milestone: with one at 20, 20 stars give true and 21
    // false.
    return last && last->stars == maxStars;
}

int StarProgressionTrail::GetNextMilestonePercentageCompletion(int stars) const {
    const auto [last, next] = GetLastAndNextProgressionMilestones();
    if (!next) return 0;
    const int from = last ? last->stars : 0;
    // The milestones follow from maxStars, but the progress from the stars passed in: between 10
    // and 30, 15 stars give 5 * 100 / 20 = 25. Fewer stars than the last milestone would give a
    // negative share, hence the 0. The divisor is positive, as next lies above maxStars and last
    // doesn't.
    return std::max(0, (stars - from) * 100 / (next->stars - from));
}

const Card* StarProgressionTrail::GetStarProgressionTrailCard(RewardType rewardType) const {
    const auto card = std::ranges::find(starProgressionInfo.cards, rewardType, &Card::id);
    return card == starProgressionInfo.cards.end() ? nullptr : &*card;
}

const CardUpgrade* StarProgressionTrail::GetCurrentUpgradeFromCard(RewardType rewardType) const {
    return GetLastAndCurrentUpgradeFromCard(rewardType).second;
}

const CardUpgrade* StarProgressionTrail::GetCurrentInvisibleUpgradeFromCard(RewardType rewardType) const {
    const Card* card = GetStarProgressionTrailCard(rewardType);
    const std::size_t reached = card ? Reached(card->invisibleUpgrades) : 0;
    return reached > 0 ? &card->invisibleUpgrades[reached - 1] : nullptr;
}

std::pair<const CardUpgrade*, const CardUpgrade*> StarProgressionTrail::GetLastAndCurrentUpgradeFromCard(
    RewardType rewardType) const {
    const Card* card = GetStarProgressionTrailCard(rewardType);
    const std::size_t reached = card ? Reached(card->upgrades) : 0;
    // With three upgrades reached these are the second and the third; with one, there is only a
    // current upgrade and the last is null.
    return {reached > 1 ? &card->upgrades[reached - 2] : nullptr,
            reached > 0 ? &card->upgrades[reached - 1] : nullptr};
}

std::pair<std::vector<const Card*>, std::vector<const Card*>>
StarProgressionTrail::GetStarProgressionTrailStateCards() const {
    std::pair<std::vector<const Card*>, std::vector<const Card*>> cards;
    for (const Card& card : starProgressionInfo.cards)
        (Reached(card.upgrades) > 0 ? cards.first : cards.second).push_back(&card);
    return cards;
}

}  // namespace Rules
