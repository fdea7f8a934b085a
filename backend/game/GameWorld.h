/*
 * Builds what the players of one server have in common, and hands the parts to one another by
 * reference.
 */
#pragma once

#include "backend/Friendships.h"
#include "backend/Service.h"
#include "backend/game/Memory.h"
#include "backend/game/Visits.h"
#include "backend/store/OrderBook.h"

namespace Backend {

// All that the game's players share.
struct GameWorld {
    GameWorld(Database& database, const Rules::Rulebook& rules, const Settings& given)
        : settings(given),
          rules(rules),
          players(database, settings, rules, random),
          neighbours(players, rules, random),
          news(database),
          memory(database),
          friendships(database),
          orders(database),
          visits(neighbours, news, rules, random) {}
    // The players of a copy would still refer to the settings and the random source of the first.
    GameWorld(const GameWorld&) = delete;
    GameWorld& operator=(const GameWorld&) = delete;

    // Members are built in the order of their declaration: settings, rules and random come before
    // the players that use them.
    const Settings settings;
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
