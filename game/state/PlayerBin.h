#pragma once

#include <string_view>

#include "game/state/PlayerData.h"
#include "rules/Bins.h"

namespace Game {

// One of the player's four bins. What levels bring waits until home has shown how it fills the bin; it
// belongs to the player all the while.
struct PlayerBin {
    // By the feature that it fills for, a FeatureNames value.
    static PlayerBin Of(std::string_view feature, PlayerData& player);
    // Once a level is over. Where a shield is missing by then, its bin has the usual size.
    static void FitShieldBin();

    int Pieces() const { return level.Get() + waiting.Get(); }
    // One without a size can't fill.
    bool IsFull() const { return size.Get() > 0 && Pieces() >= size.Get(); }
    // From 0 to 1, with so many pieces in it.
    float ShareOf(int pieces) const;
    // The same in full percent: 100 only when it is full.
    int PercentOf(int pieces) const;

    // By now it holds so many, and home will show how they come in. One that was emptied for an award looks
    // full until home has shown that. A size of 0 leaves it as it is.
    void FillUpTo(std::int64_t pieces, std::int64_t newSize, bool hasAward);
    // Home has shown what waited.
    void TakeIn();
    // As often as it is full. The next filling needs so many pieces.
    Rules::BinAwardInfo Empty(int nextSize);

    Stored<int>&level, &waiting, &size;
};

}  // namespace Game
