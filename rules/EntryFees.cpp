/*
 * Computes ticket prices and rewards from one table. A bet level becomes a multiplier, that
 * multiplies the entry fee, and the fee is then the base for the price of more moves and for the
 * reward, so a bet raises all of them.
 */
#include "rules/EntryFees.h"

#include <algorithm>

#include "engine/core/Journal.h"
#include "rules/Tables.h"

namespace Rules {

void EntryFeeInfo::Check() const {
    ExpectAtLeast(1, defaultTickets, "defaultTickets");
    ExpectAtLeast(1, defaultMultiplier, "defaultMultiplier");
    ExpectAtLeast(3, static_cast<int>(multipliers.size()), "multipliers: their number");
    for (const int multiplier : multipliers) ExpectAtLeast(1, multiplier, "multipliers");
    ExpectAtLeast(4, static_cast<int>(rewardMultiplierByDifficulty.size()),
                  "rewardMultiplierByDifficulty: their number");
    ExpectAtLeast(1, static_cast<int>(continueMultipliers.size()), "continueMultipliers: their number");
    // The cast drops fractions before the test: 1.5 passes as 1, while 0.9 becomes 0 and fails.
    for (const float multiplier : continueMultipliers)
        ExpectAtLeast(1, static_cast<int>(multiplier), "continueMultipliers");
    ExpectAscending(entryFees, &EntryFeeRecord::matchLevel, "entryFees");
    ExpectAtLeast(1, entryFees, &EntryFeeRecord::tickets, "entryFees: tickets");
}

EntryFees::EntryFees() : EntryFees(LoadTable<EntryFeeInfo>("EntryFeeInfo")) {}

int EntryFees::GetMultiplier(int betLevel) const {
    if (betLevel < 1 || betLevel > static_cast<int>(info.multipliers.size())) {
        Engine::LogError("error getting bet multiplier betLevel out of range:" + std::to_string(betLevel));
        return info.defaultMultiplier;
    }
    // Bet levels count from 1, places in the list from 0.
    return info.multipliers[static_cast<std::size_t>(betLevel) - 1];
}

int EntryFees::GetEntryFee(int matchLevel, int multiplier) const {
    return multiplier * ReachedValue(info.entryFees, &EntryFeeRecord::matchLevel, matchLevel,
                                     &EntryFeeRecord::tickets, info.defaultTickets);
}

int EntryFees::GetContinueFee(int entryFee, int timesBought) const {
    // Relies on Check's demand for at least one multiplier; with none, the subtraction would wrap
    // round.
    const std::size_t last = info.continueMultipliers.size() - 1;
    // With multipliers 1, 1.5 and 2 and a fee of 100, the first time costs 100 and the third and
    // all later ones 200.
    const std::size_t time = std::min(static_cast<std::size_t>(std::max(0, timesBought)), last);
    return static_cast<int>(info.continueMultipliers[time] * static_cast<float>(entryFee));
}

int EntryFees::GetLevelCompleteReward(int entryFee, int difficulty) const {
    // at() throws std::out_of_range for a difficulty outside the list, a negative one included.
    return static_cast<int>(info.rewardMultiplierByDifficulty.at(static_cast<std::size_t>(difficulty)) *
                            entryFee);
}

}  // namespace Rules
