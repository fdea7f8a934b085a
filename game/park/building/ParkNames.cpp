#include "game/park/building/ParkNames.h"

#include <algorithm>
#include <cctype>

namespace Game {

namespace {

std::string InKey(std::string name) {
    std::ranges::transform(name, name.begin(), [](unsigned char letter) {
        return letter == ' ' ? '_' : static_cast<char>(std::tolower(letter));
    });
    return name;
}

}  // namespace

std::string ParkNames::Section(const Rules::SectionInfo& section) { return "section_" + InKey(section.name); }

std::string ParkNames::Attraction(const Rules::SectionInfo& section, int item) {
    return "attraction_" + InKey(section.name) + "_" + std::to_string(item + 1);
}

}  // namespace Game
