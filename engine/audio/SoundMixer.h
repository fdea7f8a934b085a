#pragma once

#include <algorithm>
#include <deque>
#include <map>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/audio/SoundBank.h"
#include "engine/audio/SoundOutput.h"
#include "engine/core/Clock.h"
#include "engine/core/Service.h"

namespace Engine {

// Who makes a sound, by a number of its own. Its parameters hold while it is registered, and for what it
// still plays after that.
using SoundObject = std::int32_t;

// Turns events into sounds. The game only says what happened; what is heard is written in the banks: which
// recording, how loud, how many at a time, what it drowns, which music goes with which state.
//
// Without an output nothing is heard and nothing read; events are noted in the journal all the same.
class SoundMixer : public Service<SoundMixer> {
public:
    enum class Answer { Success = 1, AlreadyInitialised = 101 };

    explicit SoundMixer(std::unique_ptr<SoundOutput> output = nullptr);

    // A bank loaded twice stays until it is unloaded twice.
    void LoadBank(const std::string& name);
    void UnloadBank(const std::string& name);
    // What a bank describes, loaded or not.
    const SoundBank& Describe(const std::string& name);
    // One made in code instead of read from a file.
    void Put(const std::string& name, SoundBank bank);

    Answer RegisterObject(SoundObject object);
    void UnregisterObject(SoundObject object);

    // Nothing comes of an event that no bank knows, or of an object that isn't registered.
    void PostEvent(SoundId event, SoundObject on);
    void SetState(SoundId group, SoundId state) { states[group] = state; }
    // For everything, or for what one object plays.
    void SetParameter(SoundId parameter, float value) { parameters[parameter] = value; }
    void SetParameter(SoundId parameter, float value, SoundObject on);

    // The frame's step: begins what was posted, fades, and ends what is over.
    void Run();
    // The app is put away, or comes back.
    void SetAwake(bool awake);

private:
    using Parameters = std::unordered_map<SoundId, float>;

    struct Bank {
        SoundBank described;
        int loads = 0;
        bool wasMissed = false;  // that it isn't loaded was reported
    };
    // A sound of a bank, and what has to be remembered between two times that it is heard.
    struct Source {
        std::string name;
        const Sound* sound;
        Bank* bank;
        // Its takes. One is read when it is first heard, and kept while its bank is loaded.
        std::map<int, std::shared_ptr<SoundSample>> samples{};
        int lastTake = 0;
        double lastTime = -100;
        std::size_t climbed = 0;
    };
    struct Event {
        std::string text;  // for the journal
        Source* plays = nullptr;
        Source* stops = nullptr;
        const OrderedMap<std::string, float>* sets = nullptr;
    };
    struct Bus {
        float volume = 0;
        SoundId parameter = 0;
        float pushedDown = 0;
    };
    struct Object {
        bool isRegistered = false;
        int voices = 0;
        Parameters parameters;
    };
    struct Voice {
        const Source* source;
        SoundObject object;
        std::string file;
        std::shared_ptr<SoundSample> sample;
        float pitch = 1;
        // What takes over at the next bar.
        std::string nextFile;
        std::shared_ptr<SoundSample> next;
        double time = 0;  // since it was posted, then since it began
        int channel = SoundOutput::noChannel;
        float fade = 1;
        float fadePerSecond = 0;

        bool HasBegun() const { return channel != SoundOutput::noChannel; }
        bool IsEnding() const { return fadePerSecond < 0; }
        bool IsEcho() const { return HasBegun() && time * pitch > sample->LoudFor(); }
        void End() { fadePerSecond = -1 / std::max(source->sound->fadeOut, 0.005f); }
        void GoOn() { fadePerSecond = 1 / std::max(source->sound->fadeIn, 0.005f); }
    };

    double SinceLastStep() const;
    Bank& Know(const std::string& name);
    void Play(Source& source, SoundObject on);
    std::shared_ptr<SoundSample> Sample(Source& source, int take);
    // What isn't kept with its bank.
    std::shared_ptr<SoundSample> Fetch(const Sound& sound, const std::string& file);
    void Begin(const Source& source, const std::string& file, std::shared_ptr<SoundSample> sample,
               float pitch, SoundObject on);
    void Stop(const Source& source);
    void ChangeMusic(double step);
    void MoveBuses(double step);
    // False once it is over.
    bool Move(Voice& voice, double step);
    void ForgetIfIdle(SoundObject object);

    int ChooseTake(Source& source) const;
    float ChoosePitch(Source& source, SoundObject on) const;
    // Its own, or the one that goes with the state of the game.
    const std::string& FileFor(const Source& source) const;
    float VolumeOf(const Voice& voice) const;
    float ParameterFor(SoundId parameter, SoundObject object) const;

    std::unique_ptr<SoundOutput> output;
    std::map<std::string, Bank> banks;
    std::deque<Source> sources;
    std::unordered_map<SoundId, Event> events;
    std::map<std::string, Bus> buses;
    std::unordered_map<SoundId, SoundId> states;
    Parameters parameters;
    std::unordered_map<SoundObject, Object> objects;
    std::vector<Voice> voices;
    double now = 0;
    // By the stopwatch: music goes on while pictures are read, which the game's own time leaves out.
    nanoseconds lastStep{};
};

}  // namespace Engine
