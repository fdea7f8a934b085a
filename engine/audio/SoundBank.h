#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/core/OrderedMap.h"
#include "engine/data/Members.h"

namespace Engine {

// The number by which events, states and parameters of sound are known. It is made from the name, in which
// large and small letters are the same.
using SoundId = std::uint32_t;

constexpr SoundId SoundIdOf(std::string_view name) {
    SoundId id = 2166136261u;
    for (const char letter : name) {
        const bool isLarge = letter >= 'A' && letter <= 'Z';
        id = id * 16777619u ^ static_cast<unsigned char>(isLarge ? letter - 'A' + 'a' : letter);
    }
    return id;
}

// Other music for a state of the game: while the group's state is one of those listed, that file plays.
struct SoundsByState {
    static auto Fields() { return Members<&SoundsByState::group, &SoundsByState::files>(); }

    std::string group;
    OrderedMap<std::string, std::string> files;
};

// How one sound behaves. Its recordings are "sounds/NAME.ogg", or "sounds/NAME-1.ogg" and so on if it has
// several takes: one of them at random, never the same twice running. Volumes are in decibels, pitches in
// semitones, times in seconds.
struct Sound {
    static auto Fields() {
        return Members<&Sound::bus, &Sound::takes, &Sound::volume, &Sound::pitchSpread, &Sound::climb,
                       &Sound::climbBy, &Sound::limit, &Sound::gap, &Sound::loop, &Sound::onDemand,
                       &Sound::fadeIn, &Sound::fadeOut, &Sound::duck, &Sound::byState, &Sound::bar>();
    }

    std::string bus = "sfx";
    int takes = 1;
    float volume = 0;
    float pitchSpread = 0;  // either way
    // Heard again within a second it goes on to the next of these pitches: a cascade plays a tune.
    std::vector<float> climb;
    // A parameter that counts for it which of them it is, where the game knows better.
    std::string climbBy;
    int limit = 3;  // of voices at a time; the oldest gives way
    // Asked for again within this time it is one and the same: ten crates that break at once are one to the
    // ear, only louder.
    float gap = 0.035f;
    // Plays until it is stopped. One that plays already goes on as it is when it is asked for again, also
    // while it fades out.
    bool loop = false;
    // Read when it plays and forgotten when it ends, not kept with its bank: music is large.
    bool onDemand = false;
    float fadeIn = 0;
    float fadeOut = 0.1f;
    OrderedMap<std::string, float> duck;  // how far it pushes down other buses while it is loud
    SoundsByState byState;
    float bar = 0;  // music changes with the state only where a bar begins

    // Only what would go on by itself has an event that stops it.
    bool CanBeStopped() const { return loop; }
};

// What sounds are mixed through together.
struct SoundBus {
    static auto Fields() { return Members<&SoundBus::volume, &SoundBus::parameter>(); }

    float volume = 0;
    std::string parameter;  // scales it from 0 to 1
};

// Sounds that are loaded together, as "sounds/banks/NAME.json" describes them.
struct SoundBank {
    static auto Fields() { return Members<&SoundBank::buses, &SoundBank::sounds, &SoundBank::switches>(); }

    // A missing or broken one is reported and comes out empty.
    static SoundBank Read(const std::string& name);
    static std::string PlayEventOf(std::string_view sound);
    static std::string StopEventOf(std::string_view sound);

    OrderedMap<std::string, SoundBus> buses;
    OrderedMap<std::string, Sound> sounds;
    // Events that set parameters.
    OrderedMap<std::string, OrderedMap<std::string, float>> switches;
};

}  // namespace Engine
