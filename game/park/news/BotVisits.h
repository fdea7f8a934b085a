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

    // The player is here, and misses nobody who came until now. An absence begins with the last such moment.
    static void NotePresence();
    // The player is back. Books all that happened meanwhile, and tells it, the latest first.
    std::vector<NewsFeedAction> CatchUp();

private:
    std::optional<Visit> Attack(Engine::DateTime at, std::vector<int>& limits) const;
    std::optional<Visit> Raid(Engine::DateTime at) const;

    std::chrono::nanoseconds attackAt, raidAt;  // by the stopwatch
    int attacks = 0, raids = 0;                 // since this level
    std::string lastLevel;
    // From which of the player's levels on.
    Stored<int> attacksOnYouAllowedLevel, raidsOnYouAllowedLevel;
};

}  // namespace Game
