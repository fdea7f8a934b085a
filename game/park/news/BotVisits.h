#pragma once

#include <chrono>
#include <optional>
#include <vector>

#include "game/park/news/Visit.h"

namespace Game {

// Decides when bots come into the player's park, and what they do there. The rules are those by which the
// server sends them.
class BotVisits {
public:
    BotVisits();

    // Who is there now, if anybody.
    std::optional<Visit> Next();

    // The player goes, and comes back.
    void Leave();
    // Books all that happened meanwhile, and tells it, the latest first.
    std::vector<NewsFeedAction> CatchUp();

private:
    std::chrono::nanoseconds attackAt, raidAt;  // by the stopwatch
    Stored<Engine::DateTime> leftAt;
};

}  // namespace Game
