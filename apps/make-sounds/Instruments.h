#pragma once

#include <optional>
#include <string_view>
#include <vector>

namespace MakeSounds {

// One way in which a thing vibrates when it is struck, compared with its lowest tone.
struct Mode {
    float pitch, strength, length;
};

// What a thing is made of is heard in how its tones lie to each other, and how soon each is gone.
struct Material {
    std::vector<Mode> modes;
    float decay;  // seconds until the lowest tone is gone, where the recipe doesn't say
};

// "wood", "glass", "bell" ...; none for anything else.
const Material* FindMaterial(std::string_view name);

// The number of an instrument in the General MIDI list; the drum kit is 128.
constexpr int drumKit = 128;
std::optional<int> FindInstrument(std::string_view name);

}  // namespace MakeSounds
