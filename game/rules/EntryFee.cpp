/*
 * Works out ticket prices from the player's match level, last bet and number of continues, which
 * are read anew through pd on each call. The base fee comes from the table, the bet multiplies it,
 * and the continue fee scales that product. The reward for a win starts from entryFeePaid instead,
 * so a bet changed later doesn't alter it.
 */
#include "game/rules/EntryFee.h"

#include <algorithm>
#include <array>

#include "engine/core/Journal.h"
#include "game/rules/Tables.h"
#include "game/state/PlayerData.h"

namespace Game {

void EntryFeeInfo::Check() const {
    ExpectAtLeast(1, defaultTickets, "defaultTickets");
    ExpectAtLeast(1, defaultMultiplier, "defaultMultiplier");
    // GetMultiplier indexes this list with bet levels 1 to 3 and checks only the level, not the
    // list's size.
    ExpectAtLeast(3, static_cast<int>(multipliers.size()), "multipliers: their number");
    for (const int multiplier : multipliers) ExpectAtLeast(1, multiplier, "multipliers");
    // GetLevelCompleteReward uses the difficulty as an index without a check, so a new difficulty
    // needs an entry here and a higher minimum.
    ExpectAtLeast(4, static_cast<int>(rewardMultiplierByDifficulty.size()),
                  "rewardMultiplierByDifficulty: their number");
    ExpectAscending(entryFees, &EntryFeeRecord::matchLevel, "entryFees");
    ExpectAtLeast(1, entryFees, &EntryFeeRecord::tickets, "entryFees: tickets");
}

EntryFee::EntryFee(const PlayerData& playerData)
    : EntryFee(playerData, LoadTable<EntryFeeInfo>("EntryFeeInfo")) {}

int EntryFee::GetMultiplier(int betLevel) const {
    if (betLevel < 1 || betLevel > 3) {
        Engine::LogError("error getting bet multiplier betLevel out of range:" + std::to_string(betLevel));
        return 1;
    }
    return entryFeeInfo.multipliers[betLevel - 1];
}

int EntryFee::GetEntryFee() const {
    const std::vector<int>& multipliers = entryFeeInfo.multipliers;
    // Bets count from 1, so a bet of 2 takes the second multiplier, and 0 is treated like 1. A bet
    // beyond the list takes defaultMultiplier.
    const std::size_t bet = std::max(0, pd.lastBet.Balance() - 1);
    return GetBaseEntryFee() * (bet < multipliers.size() ? multipliers[bet] : entryFeeInfo.defaultMultiplier);
}

int EntryFee::GetBaseEntryFee() const {
    return ReachedValue(entryFeeInfo.entryFees, &EntryFeeRecord::matchLevel, pd.matchLevel.Balance(),
                        &EntryFeeRecord::tickets, entryFeeInfo.defaultTickets);
}

int EntryFee::GetContinueFee() const {
    constexpr std::array factors{1.2f, 2.5f, 4.8f};
    // The count is held within the three factors. For an entry fee of 100 the prices are 120, 250
    // and 480, and 480 from then on.
    const float factor = factors[std::clamp(pd.continueCount.Balance(), 0, 2)];
    return static_cast<int>(factor * static_cast<float>(GetEntryFee()));
}

int EntryFee::GetLevelCompleteReward(Rivoze::Source::Match3::LevelDifficulty difficulty) const {
    const double factor = entryFeeInfo.rewardMultiplierByDifficulty[static_cast<std::size_t>(difficulty)];
    // Fractions are dropped: a factor of 1.5 on 25 paid tickets gives 37.
    return static_cast<int>(factor * entryFeePaid);
}

}  // namespace Game
