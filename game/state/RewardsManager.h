#pragma once

#include <map>
#include <vector>

#include "engine/core/Event.h"
#include "engine/core/Name.h"

namespace protos {
enum AwardType : int;
class PlayerAward;
class PlayerAwards;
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

// Hands the player whatever a feature awards. Chests are opened, wherever they lie. Include
// "protocol/reward.pb.h" to name a kind; what is known of each stands in rules/Goods.h.
class RewardsManager {
public:
    explicit RewardsManager(PlayerData& playerData) : playerData(playerData) {}

    // At once.
    void AddReward(protos::AwardType rewardType, int amount);
    void AddReward(const protos::PlayerAward& reward);
    void AddReward(const protos::PlayerAwards& rewards);

    // It is the player's from now on, even if the game is killed, but counts when home has shown it: see
    // Gains. A time in which something is free begins at once.
    void AddRewardDelta(protos::AwardType rewardType, int amount);
    void AddRewardDelta(const protos::PlayerAward& reward);
    void AddRewardDelta(const protos::PlayerAwards& rewards);

    // What waits to be shown.
    std::vector<Gain> Waiting() const;
    // Counts it: what there is of a kind, or all.
    void CollectDelta(protos::AwardType kind);
    void CollectDeltas();

    // League points, marks and the season pass are kept by their features. Each listens for its own kind, and
    // hears how much was given.
    std::map<protos::AwardType, Engine::Event<int>> onFeatureReward;

    // An award's picture; an empty name for what has none.
    static Engine::Name GetRewardSprite(protos::AwardType rewardType);
    static Engine::Name GetRewardSprite(const protos::PlayerAward& reward);

private:
    void GiveToFeature(protos::AwardType rewardType, int amount) const;
    int WaitingOf(const Rules::GoodsKind& kind) const;

    PlayerData& playerData;
};

}  // namespace Game
