#pragma once

#include "engine/core/Clock.h"

namespace Game {

// What the player plays once all levels are won: see game/events/tournament, which tells it here for levels
// and home.
struct TournamentRound {
    int number = 0;  // from 1; 0 while there is no tournament
    int level = 0;   // whose board it has
    int points = 0;  // of the player's, until now
    // A bet multiplies its points until then, by this device's clock.
    Engine::DateTime betsUntil = {};

    explicit operator bool() const { return number > 0; }
    bool TakesBets() const { return Engine::Clock::Current().UtcNow() < betsUntil; }
};

}  // namespace Game
