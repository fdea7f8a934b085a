#pragma once

#include <limits>
#include <memory>
#include <string>

namespace Engine {

// A recording that can be heard, or will be soon. It stays as long as somebody holds it.
class SoundSample {
public:
    virtual ~SoundSample() = default;
    virtual bool IsReady() const = 0;
    // Seconds until nothing but its echo is left. Of one that is ready.
    virtual float LoudFor() const { return std::numeric_limits<float>::infinity(); }
};

// What carries out the mixer's decisions: the machine's sound device, or a test that listens.
class SoundOutput {
public:
    static constexpr int noChannel = -1;

    virtual ~SoundOutput() = default;

    // Reads "sounds/NAME.ogg" beside the game. One that can't be read is reported and never ready.
    virtual std::shared_ptr<SoundSample> Load(const std::string& name) = 0;
    // The same for music, which is large and plays round and round, at its own pitch: where the device can,
    // it is read while it plays.
    virtual std::shared_ptr<SoundSample> Stream(const std::string& name) { return Load(name); }
    // Answers the channel it plays on, or none if all are taken. `pitch` is the pace: 2 is an octave up.
    virtual int Play(const std::shared_ptr<SoundSample>& sample, float volume, float pitch, bool loop) = 0;
    virtual void SetVolume(int channel, float volume) = 0;
    virtual void Stop(int channel) = 0;
    virtual bool IsPlaying(int channel) const = 0;
    // Holds everything while the app is put away.
    virtual void SetPaused(bool paused) = 0;
};

}  // namespace Engine
