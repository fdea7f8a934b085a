#pragma once

#include "game/state/PlayerData.h"
#include "game/state/TournamentRound.h"
#include "rules/EntryFees.h"

namespace Game {

// What the player's next level costs in tickets, and what the one being played has cost.
class EntryFee {
public:
    EntryFee(const PlayerData& playerData, const TournamentRound& round, const Rules::EntryFees& fees)
        : pd(playerData),
          round(round),
          fees(fees) {}

    // By how much a bet level multiplies what a level costs and brings, and the one last chosen.
    int GetMultiplier(int betLevel) const { return fees.GetMultiplier(betLevel); }
    int GetMultiplier() const { return GetMultiplier(pd.lastBet.Get()); }

    // With the bet and without.
    int GetEntryFee() const { return fees.GetEntryFee(Level(), GetMultiplier()); }
    int GetBaseEntryFee() const { return fees.GetEntryFee(Level()); }
    // Of more moves.
    int GetContinueFee() const { return fees.GetContinueFee(GetEntryFee(), pd.continueCount.Get()); }

    // What was paid for the level being played, and what it pays back when it is won.
    int entryFeePaid = 0;
    int GetLevelCompleteReward(int difficulty) const {
        return fees.GetLevelCompleteReward(entryFeePaid, difficulty);
    }

private:
    int Level() const { return round ? round.level : pd.matchLevel.Get(); }

    const PlayerData& pd;
    const TournamentRound& round;
    const Rules::EntryFees& fees;
};

}  // namespace Game
