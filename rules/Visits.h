#pragma once

#include <chrono>

#include "engine/core/Random.h"

namespace Rules {

// When bots come into a player's park, to attack it or to raid its coins.
struct Visits {
    // While somebody is away. The rules of attacks and those of raids say how often that is.
    template <class Kind>
    static std::chrono::minutes DrawWait(const Kind& kind, Engine::Random& random) {
        const auto minutes = [](auto hours) { return static_cast<int>(hours * 60); };
        return std::chrono::minutes(
            random.Int(minutes(kind.BotMinAttackHours()), minutes(kind.BotMaxAttackHours()) + 1));
    }
    // Nobody comes back to an empty purse or a park in ruins, however long they were away, or have only left
    // the game open since their last level. While they are away, attacks that a shield stops don't count.
    static constexpr int mostRaidsOfOneAbsence = 3, mostHitsOfOneAbsence = 3;

    // While the player is there.
    static std::chrono::minutes DrawShortWait(Engine::Random& random) {
        return std::chrono::minutes(random.Int(15, 61));
    }
};

}  // namespace Rules
