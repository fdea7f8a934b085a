#pragma once

#include "game/state/PlayerData.h"
#include "rules/EntryFees.h"

namespace Game {

// What the player's next level costs in tickets, and what the one being played has cost.
class EntryFee {
public:
    EntryFee(const PlayerData& playerData, const Rules::EntryFees& fees) : pd(playerData), fees(fees) {}

    // By how much a bet level multiplies what a level costs and brings, and the one last chosen.
    int GetMultiplier(int betLevel) const { return fees.GetMultiplier(betLevel); }
    int GetMultiplier() const { return GetMultiplier(pd.lastBet.Get()); }

    // With the bet and without.
    int GetEntryFee() const { return fees.GetEntryFee(pd.matchLevel.Get(), GetMultiplier()); }
    int GetBaseEntryFee() const { return fees.GetEntryFee(pd.matchLevel.Get()); }
    // Of more moves.
    int GetContinueFee() const { return fees.GetContinueFee(GetEntryFee(), pd.continueCount.Get()); }

    // What was paid for the level being played, and what it pays back when it is won.
    int entryFeePaid = 0;
    int GetLevelCompleteReward(int difficulty) const {
        return fees.GetLevelCompleteReward(entryFeePaid, difficulty);
    }

private:
    const PlayerData& pd;
    const Rules::EntryFees& fees;
};

}  // namespace Game
