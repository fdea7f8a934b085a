#pragma once

#include <algorithm>

#include "rules/StarProgressionTrail.h"

namespace Rules {

// What a won level brings besides its prize.
struct WonLevel {
    // After this one they come again under new numbers.
    static constexpr int last = 830;
    // But for the bet. Past the last level it is twice as much, so that whoever plays on sees the end of the
    // parks.
    static int Coins(const StarProgressionTrail& trail, int matchLevel) {
        return trail.GetMatch3CoinsBaseReward() * (matchLevel > last ? 2 : 1);
    }

    // Only wins at the first try feed the streak, which earns gifts for the next level.
    static constexpr int longestStreak = 3;
    static int StreakAfter(int streak, int lostTries) {
        return lostTries == 0 && streak < longestStreak ? streak + 1 : streak;
    }

    // --- Whoever skips the show at its end gets about what that would have brought

    // Power-ups that the moves left would have become, and a few that these would have made on the way.
    static int PowerUpsOfSkippedShow(int movesLeft, int powerUpsLeft) {
        return movesLeft + static_cast<int>(static_cast<float>(powerUpsLeft + movesLeft) * 0.0088f);
    }
    // Candies of one colour, for the bins.
    static int CandiesOfSkippedShow(int movesLeft, bool isRareColor) {
        const float share = isRareColor ? 0.0725f : 0.231875f;
        return static_cast<int>(share * static_cast<float>(std::min(4 * movesLeft + 40, 80)));
    }
};

}  // namespace Rules
