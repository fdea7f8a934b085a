#pragma once

#include <map>
#include <random>
#include <vector>

#include "Musician.h"
#include "Recipe.h"
#include "Stereo.h"

namespace MakeSounds {

// Makes sounds from recipes. The same recipe and take always give the same sound.
class Synth {
public:
    Stereo Make(const Recipe& recipe, int take);

private:
    // Where a layer stands within the whole.
    struct Place {
        float at = 0, up = 0, level = 0;
    };

    void Add(const Recipe& recipe, const Place& place, Stereo& sound);
    void Add(const Layer& layer, const Place& place, Stereo& sound);

    // One hit, as loud as any other. `up` is in semitones.
    std::vector<float> Hit(const Layer& layer, const Sweep* pitch, float up);
    std::vector<float> Wave(const Layer& layer, const Sweep* pitch, float up);
    std::vector<float> Strike(const Layer& layer, const Sweep& pitch, float up);
    std::vector<float> Instrument(const Layer& layer, const Sweep& pitch, float up);

    float Between(float from, float to);

    std::mt19937 random;
    std::map<int, Musician> players;  // by instrument
};

}  // namespace MakeSounds
