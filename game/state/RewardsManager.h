#pragma once

#include <vector>

#include "engine/core/Name.h"

namespace protos {
enum AwardType : int;
class PlayerAward;
class PlayerAwards;
}  // namespace protos

namespace Game {

struct PlayerData;

// So much of a kind of award.
struct Gain {
    protos::AwardType kind;
    int amount;
};

// Hands the player whatever a feature awards. Include "protocol/reward.pb.h" to name a kind.
class RewardsManager {
public:
    explicit RewardsManager(PlayerData& playerData) : playerData(playerData) {}

    // At once. A chest is opened when it comes alone; one among other awards stays shut.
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

    // An award's picture; an empty name for what has none.
    static Engine::Name GetRewardSprite(protos::AwardType rewardType);

private:
    PlayerData& playerData;
};

}  // namespace Game
