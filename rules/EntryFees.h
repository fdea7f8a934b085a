#pragma once

#include <vector>

#include "engine/data/Members.h"

namespace Rules {

struct EntryFeeRecord {
    static auto Fields() { return Engine::Members<&EntryFeeRecord::matchLevel, &EntryFeeRecord::tickets>(); }
    int matchLevel = 0, tickets = 0;
};

struct EntryFeeInfo {
    static auto Fields() {
        using Self = EntryFeeInfo;
        return Engine::Members<&Self::defaultTickets, &Self::defaultMultiplier, &Self::multipliers,
                               &Self::rewardMultiplierByDifficulty, &Self::continueMultipliers,
                               &Self::entryFees>();
    }
    void Check() const;

    int defaultTickets = 0, defaultMultiplier = 0;
    std::vector<int> multipliers;  // of each bet level
    std::vector<double> rewardMultiplierByDifficulty;
    std::vector<float> continueMultipliers;  // of each time in one level; the last one goes on
    std::vector<EntryFeeRecord> entryFees;
};

// What levels cost and pay in tickets. The bet multiplies both.
class EntryFees {
public:
    EntryFees();
    explicit EntryFees(EntryFeeInfo info) : info(std::move(info)) {}

    // Of a bet level: 1, 2 or 3.
    int GetMultiplier(int betLevel) const;

    int GetEntryFee(int matchLevel, int multiplier = 1) const;
    // The price of more moves. It grows with each time in one level.
    int GetContinueFee(int entryFee, int timesBought) const;
    // What a won level pays back. Difficulties count from 0, the easy one.
    int GetLevelCompleteReward(int entryFee, int difficulty) const;

private:
    EntryFeeInfo info;
};

}  // namespace Rules
