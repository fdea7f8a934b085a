#pragma once

#include <fluidsynth.h>

#include <memory>
#include <vector>

#include "Stereo.h"

namespace MakeSounds {

// One note. Times are in seconds, `key` counts semitones (60 is the middle C), `force` goes to 1.
struct Note {
    int key = 60;
    float at = 0;
    float length = 0;
    float force = 0.8f;
};

// Somebody who plays a sampled instrument, and the hall around him.
class Musician {
public:
    // `pan` goes from -1, left, to 1; `hall` tells how much comes back from its walls, 0 to 1.
    explicit Musician(int instrument, float pan = 0, float hall = 0);

    // Everything that sounds within that time.
    Stereo Play(const std::vector<Note>& notes, float seconds);

private:
    std::shared_ptr<fluid_settings_t> settings;
    std::shared_ptr<fluid_synth_t> synth;
};

}  // namespace MakeSounds
