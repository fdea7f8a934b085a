#pragma once

#include "game/park/news/NewsFeed.h"

namespace Game {

// Somebody in the player's park, who attacks it or raids its coins.
struct Visit {
    static auto Fields() { return Engine::Members<&Visit::action, &Visit::item>(); }
    friend bool operator==(const Visit&, const Visit&) = default;

    // Takes what it costs the player and remembers who it was. False when there is nothing to take or to
    // break.
    bool Book();
    // What was damaged may have been repaired since, and what was attacked left for the next area.
    bool IsWorthSeeing() const;

    NewsFeedAction action;
    int item = 0;  // the attraction that is attacked
};

}  // namespace Game
