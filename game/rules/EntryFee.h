#pragma once

#include <vector>

#include "engine/data/Members.h"
#include "game/match3/level/PieceKinds.h"

namespace Game {

struct PlayerData;

struct EntryFeeRecord {
    static auto Fields() { return Engine::Members<&EntryFeeRecord::matchLevel, &EntryFeeRecord::tickets>(); }
    int matchLevel = 0, tickets = 0;
};

struct EntryFeeInfo {
    static auto Fields() {
        using Self = EntryFeeInfo;
        return Engine::Members<&Self::defaultTickets, &Self::defaultMultiplier, &Self::multipliers,
                               &Self::rewardMultiplierByDifficulty, &Self::entryFees>();
    }
    void Check() const;

    int defaultTickets = 0, defaultMultiplier = 0;
    std::vector<int> multipliers;  // of each bet level
    std::vector<double> rewardMultiplierByDifficulty;
    std::vector<EntryFeeRecord> entryFees;
};

// What a level costs and pays in tickets. The bet multiplies both.
class EntryFee {
public:
    explicit EntryFee(const PlayerData& playerData);
    EntryFee(const PlayerData& playerData, EntryFeeInfo info)
        : entryFeeInfo(std::move(info)),
          pd(playerData) {}

    // Of a bet level: 1, 2 or 3.
    int GetMultiplier(int betLevel) const;

    // The next level's price, with the bet and without.
    int GetEntryFee() const;
    int GetBaseEntryFee() const;
    // The price of more moves. It grows with each time in one level.
    int GetContinueFee() const;

    // What was paid for the level being played, and what it pays back when it is won.
    int entryFeePaid = 0;
    int GetLevelCompleteReward(Rivoze::Source::Match3::LevelDifficulty difficulty) const;

private:
    EntryFeeInfo entryFeeInfo;
    const PlayerData& pd;
};

}  // namespace Game
