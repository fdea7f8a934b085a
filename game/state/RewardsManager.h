#pragma once

#include <map>
#include <vector>

#include "engine/core/Event.h"
#include "engine/core/Name.h"

namespace protos {
enum AwardType : int;
class PlayerAward;
}  // namespace protos

namespace Rules {
struct GoodsKind;
}

namespace Game {

struct PlayerData;

// So much of a kind of award.
struct Gain {
    protos::AwardType kind;
    int amount;
};

// Where whatever a feature awards goes to. It is handed out by PrizeDesk. Include "protocol/reward.pb.h" to
// name a kind; what is known of each stands in rules/Goods.h.
class RewardsManager {
public:
    explicit RewardsManager(PlayerData& playerData) : playerData(playerData) {}

    // What waits to be shown.
    std::vector<Gain> Waiting() const;
    // Counts it: what there is of a kind, or all.
    void CollectDelta(protos::AwardType kind);
    void CollectDeltas();

    // League points, marks and the season pass are kept by their features. Each listens for its own kind, and
    // hears how much was given. The arcade hears of tokens that the server doesn't know yet.
    std::map<protos::AwardType, Engine::Event<int>> onFeatureReward;

    // An award's picture; an empty name for what has none.
    static Engine::Name GetRewardSprite(protos::AwardType rewardType);
    static Engine::Name GetRewardSprite(const protos::PlayerAward& reward);

private:
    friend class GainBook;

    void GiveToFeature(protos::AwardType rewardType, int amount) const;
    int WaitingOf(const Rules::GoodsKind& kind) const;

    PlayerData& playerData;
};

}  // namespace Game
