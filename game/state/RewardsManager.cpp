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

    // Arcade tokens count at once, shown or not.
    bool Waits() const { return delta != balance; }
    PreLevelPowerUpDelta PowerUpDelta() const {
        using enum PreLevelPowerUpDelta;
        return freeMinutes == 0 ? Normal : freeMinutes == 15 ? Fifteen : Thirty;
    }
};

constexpr auto Rocket = PreLevelPowerUpType::Rocket;
constexpr auto TNT = PreLevelPowerUpType::TNT;
constexpr auto ColorOrb = PreLevelPowerUpType::ColorOrb;

constexpr std::array<AwardKind, 17> kinds{{
    {protos::AWARD_TICKETS, "ui/ticket", &PlayerData::tickets, &PlayerData::ticketDelta},
    {protos::AWARD_COINS, "ui/coin", &PlayerData::coins, &PlayerData::coinDelta},
    {protos::AWARD_DARTS, "things/dart", &PlayerData::darts, &PlayerData::dartsDelta},
    {protos::AWARD_WATER_GUNS, "things/water-gun", &PlayerData::waterguns, &PlayerData::watergunsDelta},
    {protos::AWARD_MALLETS, "things/mallet", &PlayerData::mallets, &PlayerData::malletsDelta},
    {protos::AWARD_TORNADOES, "things/tornado", &PlayerData::tornados, &PlayerData::tornadosDelta},
    {protos::AWARD_PRE_LEVEL_ROCKETS, "pieces/HorizontalFirework", nullptr, nullptr, Rocket},
    {protos::AWARD_PRE_LEVEL_BOMBS, "pieces/TNT", nullptr, nullptr, TNT},
    {protos::AWARD_PRE_LEVEL_COLOR_BOMBS, "pieces/ColorOrb", nullptr, nullptr, ColorOrb},
    {protos::AWARD_ARCADE_TOKENS, "things/arcade-token", &PlayerData::arcadeCoins, &PlayerData::arcadeCoins},
    {protos::AWARD_15_TIMED_PRE_LEVEL_ROCKETS, "pieces/HorizontalFirework", nullptr, nullptr, Rocket, 15},
    {protos::AWARD_15_TIMED_PRE_LEVEL_BOMBS, "pieces/TNT", nullptr, nullptr, TNT, 15},
    {protos::AWARD_15_TIMED_PRE_LEVEL_COLOR_BOMBS, "pieces/ColorOrb", nullptr, nullptr, ColorOrb, 15},
    {protos::AWARD_30_TIMED_PRE_LEVEL_ROCKETS, "pieces/HorizontalFirework", nullptr, nullptr, Rocket, 30},
    {protos::AWARD_30_TIMED_PRE_LEVEL_BOMBS, "pieces/TNT", nullptr, nullptr, TNT, 30},
    {protos::AWARD_30_TIMED_PRE_LEVEL_COLOR_BOMBS, "pieces/ColorOrb", nullptr, nullptr, ColorOrb, 30},
    {protos::AWARD_CHEST, "things/chest-medium"},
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
    if (kind->delta) return (playerData.*kind->delta).Add(amount);
    // A period is one, however many are given.
    if (kind->freeMinutes > 0) playerData.powerUpData.AddTime(kind->powerUp, kind->freeMinutes);
    playerData.powerUpData.AddDelta(kind->powerUp, kind->PowerUpDelta(), kind->freeMinutes > 0 ? 1 : amount);
}

void RewardsManager::AddRewardDelta(const PlayerAward& reward) {
    AddRewardDelta(reward.type(), static_cast<int>(reward.quantity()));
}

void RewardsManager::AddRewardDelta(const protos::PlayerAwards& rewards) {
    for (const PlayerAward& reward : rewards.awards()) AddRewardDelta(reward);
}

std::vector<Gain> RewardsManager::Waiting() const {
    std::vector<Gain> waiting;
    for (const AwardKind& kind : kinds) {
        int amount = 0;
        if (kind.powerUp != PreLevelPowerUpType::Unknown) {
            amount = playerData.powerUpData.GetDelta(kind.powerUp, kind.PowerUpDelta());
        } else if (kind.Waits()) {
            amount = (playerData.*kind.delta).Get();
        }
        if (amount > 0) waiting.push_back({kind.type, amount});
    }
    return waiting;
}

void RewardsManager::CollectDelta(AwardType type) {
    const AwardKind* kind = Find(type);
    if (!kind) return;
    if (kind->powerUp != PreLevelPowerUpType::Unknown)
        return playerData.powerUpData.CountDelta(kind->powerUp, kind->PowerUpDelta());
    if (!kind->Waits()) return;
    (playerData.*kind->balance).Add((playerData.*kind->delta).Get());
    (playerData.*kind->delta).Set(0);
}

void RewardsManager::CollectDeltas() {
    for (const Gain& gain : Waiting()) CollectDelta(gain.kind);
}

Engine::Name RewardsManager::GetRewardSprite(AwardType rewardType) {
    const AwardKind* kind = Find(rewardType);
    return kind ? Engine::Name(kind->picture) : Engine::Name();
}

}  // namespace Game
