#pragma once

#include "engine/core/Name.h"

namespace protos {
enum AwardType : int;
class PlayerAward;
class PlayerAwards;
}  // namespace protos

namespace Game {

struct PlayerData;

// Hands the player whatever a feature awards. Include "protocol/reward.pb.h" to name a kind.
class RewardsManager {
public:
    explicit RewardsManager(PlayerData& playerData) : playerData(playerData) {}

    // At once. A chest is opened when it comes alone; one among other awards stays shut.
    void AddReward(protos::AwardType rewardType, int amount);
    void AddReward(const protos::PlayerAward& reward);
    void AddReward(const protos::PlayerAwards& rewards);

    // To be counted when the park has shown it. A time in which something is free begins at once.
    void AddRewardDelta(protos::AwardType rewardType, int amount);
    void AddRewardDelta(const protos::PlayerAward& reward);
    void AddRewardDelta(const protos::PlayerAwards& rewards);

    // Counts all that waited to be shown.
    void CollectDeltas();

    // An award's picture; an empty name for what has none.
    static Engine::Name GetRewardSprite(protos::AwardType rewardType);

private:
    PlayerData& playerData;
};

}  // namespace Game
