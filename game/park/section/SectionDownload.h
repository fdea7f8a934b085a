#pragma once

#include <string>

#include "engine/async/Task.h"
#include "rules/Parks.h"

namespace Game {

// Sections are parts of the game that may have to come over a slow network first.
struct SectionDownload {
    // How the catalog calls it: "FirstPark/Section1".
    static std::string KeyOf(const Rules::ParkPlace& place);

    // Fetches it in advance.
    static Engine::Task<> Preload(Rules::ParkPlace place);
    // Whether it is there within so many seconds.
    static Engine::Task<bool> Await(Rules::ParkPlace place, float seconds);
};

}  // namespace Game
