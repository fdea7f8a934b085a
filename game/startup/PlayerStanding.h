#pragma once

namespace Game {

// How far the player is and what they own: what several features share, as the server knows it.
struct PlayerStanding {
    // From now on it is what the server says.
    static void Listen();
};

}  // namespace Game
