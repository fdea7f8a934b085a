#include "game/events/Prizes.h"

#include <algorithm>

#include "game/server/Referee.h"
#include "game/state/GlobalManager.h"
#include "protocol/reward.pb.h"

namespace Game {

namespace {

void AddUp(const protos::PlayerAward& award, std::vector<Gain>& contents) {
    if (award.type() == protos::AWARD_CHEST) {
        for (const protos::PlayerAward& inside : award.chest_data().content()) AddUp(inside, contents);
        return;
    }
    const int amount = static_cast<int>(award.quantity());
    const auto known = std::ranges::find(contents, award.type(), &Gain::kind);
    if (known == contents.end()) {
        contents.push_back({award.type(), amount});
    } else {
        known->amount += amount;
    }
}

}  // namespace

std::vector<Gain> ContentsOf(const protos::PlayerAwards& prize) {
    std::vector<Gain> contents;
    for (const protos::PlayerAward& award : prize.awards()) AddUp(award, contents);
    return contents;
}

std::vector<Gain> BookAsGains(const protos::PlayerAwards& prize) {
    GlobalManager::Instance().rewardsManager.AddRewardDelta(prize);
    // A start-up answer would take away again what the server doesn't know of.
    Referee::Instance().TellBalances();
    return ContentsOf(prize);
}

std::vector<Gain> BookAtOnce(const protos::PlayerAwards& prize) {
    GlobalManager::Instance().rewardsManager.AddReward(prize);
    Referee::Instance().TellBalances();
    return ContentsOf(prize);
}

}  // namespace Game
