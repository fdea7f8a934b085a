/*
 * Finds out what the player was given but hasn't been shown yet, and has GainBook count it.
 * Waiting goes through all goods and asks WaitingOf about each, which looks either into the
 * power-up data or, by way of BalanceOf, into the table of balances. CollectDeltas hands each kind
 * found to CollectDelta. GiveToFeature passes amounts on to whoever listens for their kind.
 */
#include "game/state/RewardsManager.h"

#include <algorithm>
#include <array>

#include "engine/core/Format.h"
#include "engine/core/Journal.h"
#include "game/state/Balances.h"
#include "game/state/GainBook.h"
#include "protocol/reward.pb.h"

namespace Game {

using protos::AwardType;
using protos::PlayerAward;
using Rules::GoodsKind;

namespace {

// Arcade tokens name no number that waits, so WaitingOf gives 0 for them and they never show up in
// Waiting.
constexpr std::array<Balance, 7> balances{{
    {protos::AWARD_TICKETS, &PlayerData::tickets, &PlayerData::ticketDelta},
    {protos::AWARD_COINS, &PlayerData::coins, &PlayerData::coinDelta},
    {protos::AWARD_DARTS, &PlayerData::darts, &PlayerData::dartsDelta},
    {protos::AWARD_WATER_GUNS, &PlayerData::waterguns, &PlayerData::watergunsDelta},
    {protos::AWARD_MALLETS, &PlayerData::mallets, &PlayerData::malletsDelta},
    {protos::AWARD_TORNADOES, &PlayerData::tornados, &PlayerData::tornadosDelta},
    {protos::AWARD_ARCADE_TOKENS, &PlayerData::arcadeCoins},
}};

}  // namespace

// The result points into the constant table, so it stays good for the whole run; null means that
// the kind has no balance here.
const Balance* BalanceOf(AwardType award) {
    const auto balance = std::ranges::find(balances, award, &Balance::award);
    return balance == balances.end() ? nullptr : &*balance;
}

void RewardsManager::GiveToFeature(AwardType rewardType, int amount) const {
    const auto feature = onFeatureReward.find(rewardType);
    // An entry may stand in the map without anyone listening, so finding it isn't enough.
    if (feature != onFeatureReward.end() && feature->second.HasHandlers()) return feature->second(amount);
    Engine::LogError(Engine::Format("Nobody keeps what the player was given: {0} of the kind {1}, {2}",
                                    amount, static_cast<int>(rewardType),
                                    Rules::AwardTypeToString(rewardType)));
}

int RewardsManager::WaitingOf(const GoodsKind& kind) const {
    if (IsPowerUp(kind)) return playerData.powerUpData.GetDelta(PowerUpOf(kind), DeltaOf(kind));
    const Balance* balance = BalanceOf(kind.award);
    return balance && balance->waiting ? (playerData.*balance->waiting).Get() : 0;
}

std::vector<Gain> RewardsManager::Waiting() const {
    std::vector<Gain> waiting;
    for (const GoodsKind& kind : Rules::AllGoods()) {
        if (const int amount = WaitingOf(kind); amount > 0) waiting.push_back({kind.award, amount});
    }
    return waiting;
}

void RewardsManager::CollectDelta(AwardType type) {
    // With nothing waiting, the books aren't touched, so collecting a kind twice is harmless.
    if (WaitingOf(Rules::KindOf(type)) > 0) GainBook().Count(type);
}

void RewardsManager::CollectDeltas() {
    // Waiting returns a list of its own, so counting may change the numbers while this loop runs.
    for (const Gain& gain : Waiting()) CollectDelta(gain.kind);
}

Engine::Name RewardsManager::GetRewardSprite(AwardType rewardType) {
    return Rules::KindOf(rewardType).picture;
}

Engine::Name RewardsManager::GetRewardSprite(const PlayerAward& reward) {
    // Chests share one kind of award, so their look comes from the chest's own type.
    return reward.type() == protos::AWARD_CHEST ? Rules::LookOf(reward.chest_data().type()).closed
                                                : GetRewardSprite(reward.type());
}

}  // namespace Game
