#pragma once

#include <array>
#include <vector>

#include "engine/core/Random.h"

namespace Rules {

// A raid is a game of cards: they are turned until one prize has come three times. That one is won.
struct RaidPrizes {
    // For a bin that was filled so many times.
    static RaidPrizes Draw(int topPrize, int fills, Engine::Random& random);

    int Won() const { return prizes[static_cast<std::size_t>(cards.back()) - 1]; }

    std::array<int, 3> prizes{};  // the crown first
    std::vector<int> cards;       // 1 to 3, as they are turned
};

}  // namespace Rules
