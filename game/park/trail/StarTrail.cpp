#include "game/park/trail/StarTrail.h"

#include <algorithm>
#include <array>

#include "protocol/reward.pb.h"

namespace Game {

const Rules::Progression* StarTrail::WaitingMilestone() const {
    const GlobalManager& game = GlobalManager::Instance();
    const std::vector<Rules::Progression>& milestones = game.rules.starProgression.progression;
    const auto next = std::ranges::upper_bound(milestones, lastTaken.Get(), {}, &Rules::Progression::stars);
    const bool isReached = next != milestones.end() && next->stars <= game.playerData.maxStars.Get();
    return isReached ? &*next : nullptr;
}

void StarTrail::TakeMilestone() {
    const Rules::Progression* milestone = WaitingMilestone();
    if (!milestone) return;
    lastTaken.Set(milestone->stars);
    const protos::AwardType gift = Rules::StarProgressionTrail::ConvertIntoAwardType(milestone->reward);
    if (gift != protos::AWARD_UNKNOWN)
        GlobalManager::Instance().rewardsManager.AddRewardDelta(gift, milestone->amount);
}

bool StarTrail::IsShown(Rules::StarProgressionTrailRewardType reward) {
    using enum Rules::StarProgressionTrailRewardType;
    constexpr std::array toCome{RewardsCalendar, ShutDownCoins, RaidCoins, ShieldsUpgrade};
    // Levels open the streak, however many stars there are.
    return reward != UnlockFireStreak && std::ranges::count(toCome, reward) == 0;
}

Engine::Name StarTrail::PictureOf(Rules::StarProgressionTrailRewardType reward) {
    using enum Rules::StarProgressionTrailRewardType;
    const protos::AwardType gift = Rules::StarProgressionTrail::ConvertIntoAwardType(reward);
    if (gift != protos::AWARD_UNKNOWN) return RewardsManager::GetRewardSprite(gift);
    return reward == BuildCoins ? "ui/coin-stack" : "ui/ticket-stack";
}

}  // namespace Game
