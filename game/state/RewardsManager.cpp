#include "game/state/RewardsManager.h"

#include <algorithm>
#include <array>

#include "game/state/PlayerData.h"
#include "protocol/reward.pb.h"

namespace Game {

using protos::AwardType;
using protos::ChestType;
using protos::PlayerAward;

namespace {

using Balance = TrackableInt PlayerData::*;

// What a kind of award adds to: a balance with its delta, or a power-up, which may be free for some minutes
// instead.
struct AwardKind {
    AwardType type;
    std::string_view key, picture;
    Balance balance = nullptr, delta = nullptr;
    PreLevelPowerUpType powerUp = PreLevelPowerUpType::Unknown;
    int freeMinutes = 0;
};

constexpr auto Rocket = PreLevelPowerUpType::Rocket;
constexpr auto Bomb = PreLevelPowerUpType::Bomb;
constexpr auto ColorBomb = PreLevelPowerUpType::ColorBomb;

// Two keys spell "Pre" twice: configurations and analytics know them so.
constexpr std::array<AwardKind, 17> kinds{{
    {protos::AWARD_TICKETS, "Tickets", "ui/ticket", &PlayerData::tickets, &PlayerData::ticketDelta},
    {protos::AWARD_COINS, "Coins", "ui/coin", &PlayerData::coins, &PlayerData::coinDelta},
    {protos::AWARD_DARTS, "Darts", "emoji/1f3af", &PlayerData::darts, &PlayerData::dartsDelta},
    {protos::AWARD_WATER_GUNS, "WaterGuns", "emoji/1f52b", &PlayerData::waterguns,
     &PlayerData::watergunsDelta},
    {protos::AWARD_MALLETS, "Mallets", "emoji/1f528", &PlayerData::mallets, &PlayerData::malletsDelta},
    {protos::AWARD_TORNADOES, "Tornadoes", "emoji/1f32a-fe0f", &PlayerData::tornados,
     &PlayerData::tornadosDelta},
    {protos::AWARD_PRE_LEVEL_ROCKETS, "PreLevelRockets", "pieces/HorizontalFirework", nullptr, nullptr,
     Rocket},
    {protos::AWARD_PRE_LEVEL_BOMBS, "PreLevelBombs", "pieces/TNT", nullptr, nullptr, Bomb},
    {protos::AWARD_PRE_LEVEL_COLOR_BOMBS, "PreLevelColorbombs", "pieces/ColorOrb", nullptr, nullptr,
     ColorBomb},
    // They are counted at once, shown or not.
    {protos::AWARD_ARCADE_TOKENS, "ArcadeTokens", "emoji/1f579-fe0f", &PlayerData::arcadeCoins,
     &PlayerData::arcadeCoins},
    {protos::AWARD_15_TIMED_PRE_LEVEL_ROCKETS, "Timed15minPreLevelRockets", "pieces/HorizontalFirework",
     nullptr, nullptr, Rocket, 15},
    {protos::AWARD_15_TIMED_PRE_LEVEL_BOMBS, "Timed15minPreLevelBombs", "pieces/TNT", nullptr, nullptr, Bomb,
     15},
    {protos::AWARD_15_TIMED_PRE_LEVEL_COLOR_BOMBS, "Timed15minPrePreLevelColorbombs", "pieces/ColorOrb",
     nullptr, nullptr, ColorBomb, 15},
    {protos::AWARD_30_TIMED_PRE_LEVEL_ROCKETS, "Timed30minPreLevelRockets", "pieces/HorizontalFirework",
     nullptr, nullptr, Rocket, 30},
    {protos::AWARD_30_TIMED_PRE_LEVEL_BOMBS, "Timed30minPreLevelBombs", "pieces/TNT", nullptr, nullptr, Bomb,
     30},
    {protos::AWARD_30_TIMED_PRE_LEVEL_COLOR_BOMBS, "Timed30minPrePreLevelColorbombs", "pieces/ColorOrb",
     nullptr, nullptr, ColorBomb, 30},
    {protos::AWARD_CHEST, "Chest", "emoji/1f381"},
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
        TrackableInt& delta = playerData.*kind.delta;
        if (delta.Balance() == 0) continue;
        (playerData.*kind.balance).Add(delta.Balance());
        delta.Set(0);
    }
    playerData.powerUpData.SendAllNormalDeltasToBalance();
    playerData.powerUpData.ResetAllTimedDeltas();
}

std::string_view RewardsManager::AwardTypeToString(AwardType awardType) {
    const AwardKind* kind = Find(awardType);
    return kind ? kind->key : "Unknown";
}

AwardType RewardsManager::GetRewardType(std::string_view key) {
    const auto kind = std::ranges::find(kinds, key, &AwardKind::key);
    return kind == kinds.end() ? protos::AWARD_UNKNOWN : kind->type;
}

ChestType RewardsManager::GetChestType(std::string_view size) {
    if (size == "Small") return protos::CHEST_SMALL;
    if (size == "Medium") return protos::CHEST_MEDIUM;
    if (size == "Large") return protos::CHEST_LARGE;
    return protos::CHEST_UNKNOWN;
}

Engine::Name RewardsManager::GetRewardSprite(AwardType rewardType) {
    const AwardKind* kind = Find(rewardType);
    return kind ? Engine::Name(kind->picture) : Engine::Name();
}

}  // namespace Game
