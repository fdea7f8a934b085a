#pragma once

#include "rules/Parks.h"

namespace Rules {

// Where a bot lives, and what it has built there.
struct BotHome {
    // Each lives where its visitor does. It is the same whenever that one comes, until they move on.
    static BotHome Of(std::size_t bot, ParkPlace visitorsPlace, const Parks& parks);

    ParkPlace place;
    std::vector<Building> buildings;
};

}  // namespace Rules
