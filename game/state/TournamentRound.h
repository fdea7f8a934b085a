#pragma once

namespace Game {

// What the player plays once all levels are won: see game/events/tournament, which tells it here for levels
// and home.
struct TournamentRound {
    int number = 0;  // from 1; 0 while there is no tournament
    int level = 0;   // whose board it has
    int points = 0;  // of the player's, until now

    explicit operator bool() const { return number > 0; }
};

}  // namespace Game
