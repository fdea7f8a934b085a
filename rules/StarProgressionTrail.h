#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/core/Random.h"
#include "engine/data/Members.h"

namespace protos {
enum AwardType : int;
}

namespace Rules {

// What a milestone gives at once, or which card it raises.
enum class StarProgressionTrailRewardType {
    None,
    Tickets,
    Coins,
    PreLevelRockets,
    PreLevelBombs,
    PreLevelColorBombs,
    Dart,
    WaterGun,
    Mallet,
    Tornado,
    UnlockPreLevelPowerUps = 11,
    // Cards
    RewardsCalendar,
    BuildCoins,
    ShutDownCoins,
    UnlockFireStreak,
    UnlockBetSelector2X,
    UnlockBetSelector4X,
    RaidCoins,
    ShieldsUpgrade,
};

struct Progression {
    static auto Fields() {
        using Self = Progression;
        return Engine::Members<&Self::stars, &Self::reward, &Self::amount>();
    }
    int stars = 0;  // that reach it
    StarProgressionTrailRewardType reward = StarProgressionTrailRewardType::None;
    int amount = 0;
};

struct CardUpgrade {
    static auto Fields() {
        return Engine::Members<&CardUpgrade::level, &CardUpgrade::stars, &CardUpgrade::amount>();
    }
    // The amount at a place, which means what its card says; 0 where there is none.
    int Amount(std::size_t place = 0) const { return place < amount.size() ? amount[place] : 0; }

    int level = 0;
    int stars = 0;  // that reach it
    std::vector<int> amount;
};

struct Card {
    static auto Fields() {
        using Self = Card;
        return Engine::Members<&Self::id, &Self::nameLocalizationKey, &Self::descriptionLocalizationKey,
                               &Self::upgrades, &Self::invisibleUpgrades>();
    }
    StarProgressionTrailRewardType id = StarProgressionTrailRewardType::None;
    std::string nameLocalizationKey, descriptionLocalizationKey;
    std::vector<CardUpgrade> upgrades;
    std::vector<CardUpgrade> invisibleUpgrades;  // that change amounts, but are never shown
};

struct StarProgressionInfo {
    static auto Fields() {
        return Engine::Members<&StarProgressionInfo::progression, &StarProgressionInfo::cards>();
    }
    void Check() const;

    std::vector<Progression> progression;
    std::vector<Card> cards;
};

// The trail on which every star takes the player further: past milestones that give something, and to higher
// levels of cards that say how much levels, attacks and raids pay. It stands as somebody sees it who has held
// so many stars: the most ever count, so that nothing is taken away again.
class StarProgressionTrail {
public:
    using RewardType = StarProgressionTrailRewardType;

    // Light: made whenever it is asked. The info must outlive it.
    StarProgressionTrail(const StarProgressionInfo& info, int maxStars)
        : starProgressionInfo(info),
          maxStars(maxStars) {}

    // --- What it pays

    int GetMatch3CoinsBaseReward() const;
    int GetShutDownBaseReward(bool success) const;
    // Drawn anew with each call.
    int GetRaidBaseReward(Engine::Random& random) const;
    int GetDailyRewardCoinPercentage() const;
    int GetDailyRewardTicketPercentage() const;
    bool IsFeatureUnlock(RewardType rewardType) const;

    // --- Milestones. None where there is none.

    std::pair<const Progression*, const Progression*> GetLastAndNextProgressionMilestones() const;
    // What a milestone hands out; unknown for one that raises a card instead.
    static protos::AwardType ConvertIntoAwardType(RewardType rewardType);
    // The last star has reached one.
    bool IsProgressionMilestoneReached() const;
    // Promised to other programs.
    int GetNextMilestonePercentageCompletion(int stars) const;

    // --- Cards

    static bool IsRewardCard(RewardType rewardType) { return rewardType >= RewardType::BuildCoins; }
    // Promised to other programs.
    const std::vector<Card>& GetStarProgressionTrailCards() const { return starProgressionInfo.cards; }
    const Card* GetStarProgressionTrailCard(RewardType rewardType) const;
    const CardUpgrade* GetCurrentUpgradeFromCard(RewardType rewardType) const;
    const CardUpgrade* GetCurrentInvisibleUpgradeFromCard(RewardType rewardType) const;
    std::pair<const CardUpgrade*, const CardUpgrade*> GetLastAndCurrentUpgradeFromCard(
        RewardType rewardType) const;
    // Unlocked ones, and those still locked.
    std::pair<std::vector<const Card*>, std::vector<const Card*>> GetStarProgressionTrailStateCards() const;

private:
    // How many of the upgrades or milestones are reached.
    template <class Step>
    std::size_t Reached(const std::vector<Step>& steps) const;
    int CurrentAmount(RewardType rewardType, std::size_t place) const;

    const StarProgressionInfo& starProgressionInfo;
    int maxStars;
};

}  // namespace Rules
