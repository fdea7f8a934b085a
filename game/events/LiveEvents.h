#pragma once

#include <vector>

#include "game/events/LiveEvent.h"

namespace Game {

// All live events of the game. What goes for each of them stands here once.
struct LiveEvents {
    // In the order in which home shows them.
    static std::vector<LiveEvent*> All();
    // By its feature; none of that name is an error in data.
    static LiveEvent& Find(const std::string& feature);

    // From now on each takes its own part of what the server says.
    static void Listen();
    // Asks about those that are open to the player and don't take place, as far as is known: one of them may
    // have begun, or have been opened by the last level.
    static void Refresh();
};

}  // namespace Game
