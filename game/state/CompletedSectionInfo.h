#pragma once

#include <string>
#include <vector>

#include "engine/data/Members.h"
#include "game/state/Stored.h"

namespace Game {

// A part of a park that the player has finished building.
struct CompletedSectionInfo {
    static auto Fields() {
        using Self = CompletedSectionInfo;
        return Engine::Members<&Self::name, &Self::ticketHarvest>();
    }
    std::string name;
    int ticketHarvest = 0;  // what it adds to the free tickets
};

}  // namespace Game
