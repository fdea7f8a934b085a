#pragma once

#include <vector>

#include "game/state/FeatureUnlockData.h"

namespace Rivoze::Source::Match3 {

// Winning levels opens one feature after the other, and the player is told.
struct FeatureNews {
    // Those that are announced, in the order in which they open. What has no picture isn't, nor what can't
    // open for this player.
    static std::vector<Game::FeatureUnlockInfo> All();
    // The level has been won. What that opens waits at home, even if the game ends before it is celebrated.
    static void CountWin(int level);
};

}  // namespace Rivoze::Source::Match3
