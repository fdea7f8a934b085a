#pragma once

#include <string>
#include <vector>

#include "engine/audio/SoundBank.h"
#include "engine/data/Json.h"

namespace Game {

// An event of the mixer; 0 is none.
class SoundEventRef {
public:
    explicit SoundEventRef(Engine::SoundId value = 0) : value(value) {}
    Engine::SoundId Value() const { return value; }

private:
    Engine::SoundId value;
};

// Which events play and stop the sounds that the game knows by key. In data it is the name of a sound bank,
// whose sounds it lists.
class SoundLibrary {
public:
    struct AudioEventReference {
        std::string key;
        SoundEventRef playAudioEvent, stopAudioEvent;
    };

    SoundLibrary() = default;
    explicit SoundLibrary(std::vector<AudioEventReference> references)
        : audioEventReferences(std::move(references)) {}

    // Appends what can be played to both lists.
    void Init(std::vector<std::string>& keysFromLibraries,
              std::vector<AudioEventReference>& audioEventsFromLibraries) const;

private:
    std::vector<AudioEventReference> audioEventReferences;
};

void ReadFrom(const Engine::Json& json, SoundLibrary& library);

}  // namespace Game
