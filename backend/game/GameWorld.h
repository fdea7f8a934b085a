#pragma once

#include "backend/Friendships.h"
#include "backend/game/Memory.h"
#include "backend/game/Visits.h"
#include "backend/store/OrderBook.h"

namespace Backend {

// All that the game's players share.
struct GameWorld {
    GameWorld(Database& database, const Rules::Rulebook& rules, bool isForDevelopers)
        : isForDevelopers(isForDevelopers),
          rules(rules),
          players(database, rules, random),
          neighbours(players, rules, random),
          news(database),
          memory(database),
          friendships(database),
          orders(database),
          visits(neighbours, news, rules, random) {}
    GameWorld(const GameWorld&) = delete;
    GameWorld& operator=(const GameWorld&) = delete;

    // Whoever plays here may do what no player can.
    const bool isForDevelopers;
    const Rules::Rulebook& rules;
    Engine::Random random;
    GamePlayers players;
    Neighbours neighbours;
    News news;
    Memory memory;
    Friendships friendships;
    OrderBook orders;
    Visits visits;
};

}  // namespace Backend
