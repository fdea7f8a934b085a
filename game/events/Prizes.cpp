#include "game/events/Prizes.h"

#include <algorithm>

#include "game/server/Referee.h"
#include "game/state/AnalyticsHandler.h"
#include "game/state/GlobalManager.h"
#include "protocol/reward.pb.h"
#include "rules/Goods.h"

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

void ReportChest(const protos::ChestData& chest, const std::string& source) {
    AnalyticsHandler::Parameters parameters{{"chestId", std::to_string(chest.chest_id())},
                                            {"source", source}};
    std::vector<Gain> contents;
    for (const protos::PlayerAward& award : chest.content()) AddUp(award, contents);
    for (const Gain& gain : contents)
        parameters.Set(std::string(Rules::KindOf(gain.kind).reportKey), std::to_string(gain.amount));
    AnalyticsHandler::Instance().SendPlayerEvent("AwardChest", parameters);
}

}  // namespace Game
