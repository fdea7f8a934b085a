#pragma once

#include <string>
#include <vector>

#include "backend/Database.h"
#include "backend/Players.h"

namespace Backend::Live {

// What live offers want a player's game to do. It waits until the game is there to hear it.
class Triggers {
public:
    explicit Triggers(Database& database);

    void Add(const Player& player, const std::string& action);
    // All that wait, the oldest first. They won't wait any more.
    std::vector<std::string> Take(const Player& player);

private:
    Database& database;
};

}  // namespace Backend::Live
