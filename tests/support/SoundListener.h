/*
 * Stands in for the sound output and keeps a list of all that was started. The number of a channel
 * is its index in that list, and since nothing is taken out here, numbers stay valid and stopped
 * sounds can still be looked up.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/audio/SoundOutput.h"

namespace Engine {

// Remembers what plays instead of playing it.
struct SoundListener : SoundOutput {
    // Every recording, in seconds; then it echoes.
    static constexpr float loudFor = 1;

    // Refers to the listener's flag instead of copying it, so changing isReading changes all
    // loaded samples at once. A sample must not be asked after its listener is gone.
    struct Recording : SoundSample {
        Recording(std::string name, const bool& isReading) : name(std::move(name)), isReading(isReading) {}
        bool IsReady() const override { return !isReading; }
        float LoudFor() const override { return loudFor; }
        std::string name;
        const bool& isReading;
    };
    struct Channel {
        std::string name;
        float volume, pitch;
        bool loop, isPlaying;
    };

    std::shared_ptr<SoundSample> Load(const std::string& name) override {
        return std::make_shared<Recording>(name, isReading);
    }
    int Play(const std::shared_ptr<SoundSample>& sample, float volume, float pitch, bool loop) override {
        // The cast expects a sample that came from Load of such a listener.
        channels.push_back({static_cast<Recording&>(*sample).name, volume, pitch, loop, true});
        return static_cast<int>(channels.size()) - 1;
    }
    void SetVolume(int channel, float volume) override { channels[channel].volume = volume; }
    void Stop(int channel) override { channels[channel].isPlaying = false; }
    // No time passes here: even a sound that doesn't loop plays until Stop is called.
    bool IsPlaying(int channel) const override { return channels[channel].isPlaying; }
    void SetPaused(bool) override {}

    // In the order they were started; a name that plays twice is there twice.
    std::vector<std::string> Playing() const {
        std::vector<std::string> names;
        for (const Channel& channel : channels) {
            if (channel.isPlaying) names.push_back(channel.name);
        }
        return names;
    }

    std::vector<Channel> channels;
    bool isReading = false;  // nothing is ready as long as it is
};

}  // namespace Engine
