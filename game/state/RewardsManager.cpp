#include "game/state/RewardsManager.h"

#include <algorithm>
#include <array>

#include "game/state/PlayerData.h"
#include "protocol/reward.pb.h"

namespace Game {

using protos::AwardType;
using protos::PlayerAward;

namespace {

using Balance = Stored<int> PlayerData::*;

// What a kind of award adds to: a balance with its delta, or a power-up, which may be free for some minutes
// instead.
struct AwardKind {
    AwardType type;
    std::string_view picture;
    Balance balance = nullptr, delta = nullptr;
    PreLevelPowerUpType powerUp = PreLevelPowerUpType::Unknown;
    int freeMinutes = 0;
};

constexpr auto Rocket = PreLevelPowerUpType::Rocket;
constexpr auto Bomb = PreLevelPowerUpType::Bomb;
constexpr auto ColorBomb = PreLevelPowerUpType::ColorBomb;

constexpr std::array<AwardKind, 17> kinds{{
    {protos::AWARD_TICKETS, "ui/ticket", &PlayerData::tickets, &PlayerData::ticketDelta},
    {protos::AWARD_COINS, "ui/coin", &PlayerData::coins, &PlayerData::coinDelta},
    {protos::AWARD_DARTS, "emoji/1f3af", &PlayerData::darts, &PlayerData::dartsDelta},
    {protos::AWARD_WATER_GUNS, "emoji/1f52b", &PlayerData::waterguns, &PlayerData::watergunsDelta},
    {protos::AWARD_MALLETS, "emoji/1f528", &PlayerData::mallets, &PlayerData::malletsDelta},
    {protos::AWARD_TORNADOES, "emoji/1f32a-fe0f", &PlayerData::tornados, &PlayerData::tornadosDelta},
    {protos::AWARD_PRE_LEVEL_ROCKETS, "pieces/HorizontalFirework", nullptr, nullptr, Rocket},
    {protos::AWARD_PRE_LEVEL_BOMBS, "pieces/TNT", nullptr, nullptr, Bomb},
    {protos::AWARD_PRE_LEVEL_COLOR_BOMBS, "pieces/ColorOrb", nullptr, nullptr, ColorBomb},
    // They are counted at once, shown or not.
    {protos::AWARD_ARCADE_TOKENS, "emoji/1f579-fe0f", &PlayerData::arcadeCoins, &PlayerData::arcadeCoins},
    {protos::AWARD_15_TIMED_PRE_LEVEL_ROCKETS, "pieces/HorizontalFirework", nullptr, nullptr, Rocket, 15},
    {protos::AWARD_15_TIMED_PRE_LEVEL_BOMBS, "pieces/TNT", nullptr, nullptr, Bomb, 15},
    {protos::AWARD_15_TIMED_PRE_LEVEL_COLOR_BOMBS, "pieces/ColorOrb", nullptr, nullptr, ColorBomb, 15},
    {protos::AWARD_30_TIMED_PRE_LEVEL_ROCKETS, "pieces/HorizontalFirework", nullptr, nullptr, Rocket, 30},
    {protos::AWARD_30_TIMED_PRE_LEVEL_BOMBS, "pieces/TNT", nullptr, nullptr, Bomb, 30},
    {protos::AWARD_30_TIMED_PRE_LEVEL_COLOR_BOMBS, "pieces/ColorOrb", nullptr, nullptr, ColorBomb, 30},
    {protos::AWARD_CHEST, "emoji/1f381"},
}};

const AwardKind* Find(AwardType type) {
    const auto kind = std::ranges::find(kinds, type, &AwardKind::type);
    return kind == kinds.end() ? nullptr : &*kind;
}

}  // namespace

void RewardsManager::AddReward(AwardType rewardType, int amount) {
    const AwardKind* kind = Find(rewardType);
    if (!kind) return;
    if (kind->balance) {
        (playerData.*kind->balance).Add(amount);
    } else if (kind->freeMinutes > 0) {
        playerData.powerUpData.AddTime(kind->powerUp, kind->freeMinutes);
    } else {
        playerData.powerUpData.Add(kind->powerUp, amount);
    }
}

void RewardsManager::AddReward(const PlayerAward& reward) {
    if (reward.type() != protos::AWARD_CHEST)
        return AddReward(reward.type(), static_cast<int>(reward.quantity()));
    for (const PlayerAward& inside : reward.chest_data().content())
        AddReward(inside.type(), static_cast<int>(inside.quantity()));
}

void RewardsManager::AddReward(const protos::PlayerAwards& rewards) {
    for (const PlayerAward& reward : rewards.awards())
        AddReward(reward.type(), static_cast<int>(reward.quantity()));
}

void RewardsManager::AddRewardDelta(AwardType rewardType, int amount) {
    const AwardKind* kind = Find(rewardType);
    if (!kind) return;
    if (kind->delta) {
        (playerData.*kind->delta).Add(amount);
    } else if (kind->freeMinutes > 0) {
        const bool isShort = kind->freeMinutes == 15;
        playerData.powerUpData.AddTime(kind->powerUp, kind->freeMinutes);
        playerData.powerUpData.AddDelta(
            kind->powerUp, isShort ? PreLevelPowerUpDelta::Fifteen : PreLevelPowerUpDelta::Thirty, 1);
    } else {
        playerData.powerUpData.AddDelta(kind->powerUp, amount);
    }
}

void RewardsManager::AddRewardDelta(const PlayerAward& reward) {
    AddRewardDelta(reward.type(), static_cast<int>(reward.quantity()));
}

void RewardsManager::AddRewardDelta(const protos::PlayerAwards& rewards) {
    for (const PlayerAward& reward : rewards.awards()) AddRewardDelta(reward);
}

void RewardsManager::CollectDeltas() {
    for (const AwardKind& kind : kinds) {
        if (!kind.delta || kind.delta == kind.balance) continue;
        Stored<int>& delta = playerData.*kind.delta;
        if (delta.Get() == 0) continue;
        (playerData.*kind.balance).Add(delta.Get());
        delta.Set(0);
    }
    playerData.powerUpData.SendAllNormalDeltasToBalance();
    playerData.powerUpData.ResetAllTimedDeltas();
}

Engine::Name RewardsManager::GetRewardSprite(AwardType rewardType) {
    const AwardKind* kind = Find(rewardType);
    return kind ? Engine::Name(kind->picture) : Engine::Name();
}

}  // namespace Game
