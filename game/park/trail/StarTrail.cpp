#include "game/park/trail/StarTrail.h"

#include <algorithm>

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
    // Levels open the streak and make room for shields, however many stars there are; the calendar is still
    // to come.
    return reward != UnlockFireStreak && reward != ShieldsUpgrade && reward != RewardsCalendar;
}

const Rules::Progression* StarTrail::NextMilestone(int stars) {
    const std::vector<Rules::Progression>& milestones =
        GlobalManager::Instance().rules.starProgression.progression;
    const auto next = std::ranges::find_if(milestones, [stars](const Rules::Progression& milestone) {
        return milestone.stars > stars && IsShown(milestone.reward);
    });
    return next == milestones.end() ? nullptr : &*next;
}

Engine::Name StarTrail::PictureOf(Rules::StarProgressionTrailRewardType reward) {
    using enum Rules::StarProgressionTrailRewardType;
    const protos::AwardType gift = Rules::StarProgressionTrail::ConvertIntoAwardType(reward);
    if (gift != protos::AWARD_UNKNOWN) return RewardsManager::GetRewardSprite(gift);
    switch (reward) {
        case BuildCoins: return "ui/coin-stack";
        case ShutDownCoins: return "things/bin-attack";
        case RaidCoins: return "things/bin-raid";
        default: return "ui/ticket-stack";
    }
}

}  // namespace Game
