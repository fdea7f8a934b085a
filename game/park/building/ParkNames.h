#pragma once

#include <string>

#include "rules/Parks.h"

namespace Game {

// Under which keys the texts stand that name a park's parts. A park's own key is its name.
struct ParkNames {
    static std::string Section(const Rules::SectionInfo& section);
    static std::string Attraction(const Rules::SectionInfo& section, int item);
};

}  // namespace Game
