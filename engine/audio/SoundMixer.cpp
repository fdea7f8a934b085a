/*
 * Turns posted events into voices and moves those voices along once a frame. Putting a bank fills
 * the tables that lead from an event's id to the sound it plays or stops, or to the parameters it
 * sets. Play picks the recording and the pitch but only queues a voice; Run has the output start
 * it once its recording is ready. Run changes the music first, then moves the buses and last the
 * voices, so that new music and new volumes count in the same step.
 */
#include "engine/audio/SoundMixer.h"

#include <cmath>
#include <utility>

#include "engine/core/Clock.h"
#include "engine/core/Journal.h"
#include "engine/core/Random.h"

namespace Engine {
namespace {

// After so long a silence a climbing sound begins at its lowest pitch again.
constexpr double climbRests = 1.1;
// A tap that is heard later than this is worse than none; music may come when it is there.
constexpr double latest = 0.15;

// Decibels a second by which a bus gives way to what drowns it, and comes back.
constexpr float giveWay = 60;
constexpr float comeBack = 15;

float FromDecibels(float decibels) { return std::pow(10.0f, decibels / 20); }
float FromSemitones(float semitones) { return std::exp2(semitones / 12); }

}  // namespace

SoundMixer::SoundMixer(std::unique_ptr<SoundOutput> output) : output(std::move(output)) {}

SoundMixer::Bank& SoundMixer::Know(const std::string& name) {
    if (!banks.contains(name)) Put(name, SoundBank::Read(name));
    return banks.find(name)->second;
}

// Sources point into the bank, and events point to sources. That holds because neither a map nor a
// deque moves its elements when more are added at the end.
void SoundMixer::Put(const std::string& name, SoundBank described) {
    Bank& bank = banks[name];
    bank.described = std::move(described);
    for (const auto& [busName, bus] : bank.described.buses) {
        buses[busName] = {bus.volume, SoundIdOf(bus.parameter)};
    }
    for (const auto& [soundName, sound] : bank.described.sounds) {
        Source& source = sources.emplace_back(Source{soundName, &sound, &bank});
        events[SoundIdOf(SoundBank::PlayEventOf(soundName))] = {soundName, &source};
        if (!sound.CanBeStopped()) continue;
        const std::string stop = SoundBank::StopEventOf(soundName);
        events[SoundIdOf(stop)] = {stop, nullptr, &source};
    }
    for (const auto& [eventName, values] : bank.described.switches) {
        events[SoundIdOf(eventName)] = {eventName, nullptr, nullptr, &values};
    }
}

const SoundBank& SoundMixer::Describe(const std::string& name) { return Know(name).described; }

void SoundMixer::LoadBank(const std::string& name) { ++Know(name).loads; }

void SoundMixer::UnloadBank(const std::string& name) {
    Bank& bank = Know(name);
    if (bank.loads == 0 || --bank.loads > 0) return;
    for (Source& source : sources) {
        // Voices hold their samples themselves, so what is heard now plays on.
        if (source.bank == &bank) source.samples.clear();
    }
}

SoundMixer::Answer SoundMixer::RegisterObject(SoundObject object) {
    Object& entry = objects[object];
    if (entry.isRegistered) return Answer::AlreadyInitialised;
    // The entry may be left from before, kept by voices that still play; it then keeps its
    // parameters, too.
    entry.isRegistered = true;
    return Answer::Success;
}

void SoundMixer::UnregisterObject(SoundObject object) {
    const auto entry = objects.find(object);
    if (entry == objects.end()) return;
    entry->second.isRegistered = false;
    ForgetIfIdle(object);
}

void SoundMixer::ForgetIfIdle(SoundObject object) {
    const auto entry = objects.find(object);
    // The entry must exist. It is kept while a voice may still need its parameters for the volume.
    if (!entry->second.isRegistered && entry->second.voices == 0) objects.erase(entry);
}

void SoundMixer::SetParameter(SoundId parameter, float value, SoundObject on) {
    const auto object = objects.find(on);
    if (object != objects.end()) object->second.parameters[parameter] = value;
}

void SoundMixer::PostEvent(SoundId id, SoundObject on) {
    const auto object = objects.find(on);
    if (object == objects.end() || !object->second.isRegistered) return;
    const auto known = events.find(id);
    if (known == events.end()) return LogWarning("No sound bank knows the event " + std::to_string(id));
    const Event& event = known->second;
    Journal::Instance().Write(Journal::Kind::Sound, event.text);
    if (event.plays) Play(*event.plays, on);
    if (event.stops) Stop(*event.stops);
    if (event.sets) {
        // Set for everything, not only for the object that the event came from.
        for (const auto& [parameter, value] : *event.sets) SetParameter(SoundIdOf(parameter), value);
    }
}

void SoundMixer::Play(Source& source, SoundObject on) {
    Bank& bank = *source.bank;
    if (bank.loads == 0) {
        if (!std::exchange(bank.wasMissed, true))
            LogWarning("Silent, as its sound bank isn't loaded: " + source.name);
        return;
    }
    if (!output) return;

    const Sound& sound = *source.sound;
    // `now` moves only in Run, so of two posts within a frame the second is dropped if there is
    // any gap.
    if (now - source.lastTime < sound.gap) return;
    int playing = 0;
    Voice *oldest = nullptr, *fading = nullptr;
    // Voices stand in the order they were begun, so the first match is the oldest. Those that are
    // fading out no longer count towards the limit.
    for (Voice& voice : voices) {
        if (voice.source != &source) continue;
        if (voice.IsEnding()) {
            fading = &voice;
            continue;
        }
        ++playing;
        if (!oldest) oldest = &voice;
    }
    if (sound.loop && oldest) return;
    // Two scenes with the same music have one tune between them.
    if (sound.loop && fading) return fading->GoOn();
    if (playing >= sound.limit) oldest->End();

    // Must come before `lastTime` is set, since a climb goes on or starts over by the time since
    // the last play.
    const float pitch = ChoosePitch(source, on);
    source.lastTime = now;
    if (sound.onDemand) {
        const std::string& file = FileFor(source);
        Begin(source, file, Fetch(sound, file), pitch, on);
    } else {
        Begin(source, source.name, Sample(source, ChooseTake(source)), pitch, on);
    }
}

std::shared_ptr<SoundSample> SoundMixer::Sample(Source& source, int take) {
    // Kept even while it isn't ready, so it is asked for once. Takes count from 0 but their files
    // from 1: take 0 of several ends in "-1".
    std::shared_ptr<SoundSample>& sample = source.samples[take];
    const bool isOnly = source.sound->takes == 1;
    if (!sample) sample = output->Load(isOnly ? source.name : source.name + '-' + std::to_string(take + 1));
    return sample;
}

std::shared_ptr<SoundSample> SoundMixer::Fetch(const Sound& sound, const std::string& file) {
    return sound.loop ? output->Stream(file) : output->Load(file);
}

void SoundMixer::Begin(const Source& source, const std::string& file, std::shared_ptr<SoundSample> sample,
                       float pitch, SoundObject on) {
    // Posted 10 milliseconds after the last step, a voice starts at -0.010 seconds; a step of 16
    // milliseconds then brings it to 0.006, its real age.
    Voice& voice = voices.emplace_back(Voice{&source, on, file, std::move(sample), pitch});
    // The next step, which will be added, had begun before anybody asked.
    voice.time = -SinceLastStep();
    if (source.sound->fadeIn > 0) {
        voice.fade = 0;
        voice.fadePerSecond = 1 / source.sound->fadeIn;
    }
    ++objects[on].voices;
}

void SoundMixer::Stop(const Source& source) {
    for (Voice& voice : voices) {
        if (voice.source == &source) voice.End();
    }
}

int SoundMixer::ChooseTake(Source& source) const {
    const int takes = source.sound->takes;
    if (takes > 1) {
        // With 3 takes, a last take of 2 and a step of 2 give 4 % 3 = 1. A step below the number
        // of takes never lands on the same one.
        const int step = Randoms::Current().decoration.Int(1, takes);
        source.lastTake = (source.lastTake + step) % takes;
    }
    return source.lastTake;
}

float SoundMixer::ChoosePitch(Source& source, SoundObject on) const {
    const Sound& sound = *source.sound;
    float semitones = 0;
    if (!sound.climb.empty()) {
        // For a climb of 0, 2 and 4 semitones, quick plays give 0, 2, 4 and then stay at 4. With
        // `climbBy` a parameter chooses the entry instead; one that was never set reads as 1 and
        // means the second.
        const bool goesOn = now - source.lastTime < climbRests;
        std::size_t step = goesOn ? source.climbed + 1 : 0;
        if (!sound.climbBy.empty()) {
            step = static_cast<std::size_t>(std::max(ParameterFor(SoundIdOf(sound.climbBy), on), 0.0f));
        }
        source.climbed = std::min(step, sound.climb.size() - 1);
        semitones = sound.climb[source.climbed];
    }
    if (sound.pitchSpread > 0) {
        semitones += Randoms::Current().decoration.Float(-sound.pitchSpread, sound.pitchSpread);
    }
    return semitones == 0 ? 1 : FromSemitones(semitones);
}

const std::string& SoundMixer::FileFor(const Source& source) const {
    const SoundsByState& other = source.sound->byState;
    // States are known by id alone, so names are compared by theirs. Without a state, or a file
    // for it, the sound's own name is used.
    const auto state = states.find(SoundIdOf(other.group));
    for (const auto& [name, file] : other.files) {
        if (state != states.end() && SoundIdOf(name) == state->second) return file;
    }
    return source.name;
}

double SoundMixer::SinceLastStep() const {
    return std::chrono::duration<double>(Clock::Current().Stopwatch() - lastStep).count();
}

void SoundMixer::Run() {
    if (!output) return;
    const nanoseconds thisStep = Clock::Current().Stopwatch();
    const double step = SinceLastStep();
    now += step;
    ChangeMusic(step);
    MoveBuses(step);
    // Keeps the order of the rest, by which Play finds the oldest.
    std::erase_if(voices, [&](Voice& voice) {
        if (Move(voice, step)) return false;
        --objects[voice.object].voices;
        ForgetIfIdle(voice.object);
        return true;
    });
    // Moved on last, because music begun in ChangeMusic counts its time from the old value: it
    // starts at about minus one step, and Move brings it back to about 0.
    lastStep = thisStep;
}

void SoundMixer::ChangeMusic(double step) {
    const std::size_t count = voices.size();
    for (std::size_t i = 0; i < count; ++i) {
        Voice& voice = voices[i];
        const Sound& sound = *voice.source->sound;
        if (sound.byState.files.Empty() || voice.IsEnding()) continue;
        const std::string& file = FileFor(*voice.source);
        if (file == voice.file) continue;
        if (voice.nextFile != file) {
            voice.nextFile = file;
            voice.next = Fetch(sound, file);
        }
        // The change comes in the step that crosses a bar: with bars of 2 seconds, 3.99 plus 0.016
        // goes from bar 1 to bar 2. Without bars 0 and 1 always differ, so it comes as soon as the
        // recording is ready.
        const double bars = sound.bar > 0 ? voice.time / sound.bar : 0;
        const double barsThen = sound.bar > 0 ? (voice.time + step) / sound.bar : 1;
        if (!voice.next->IsReady() || std::floor(bars) == std::floor(barsThen)) continue;
        voice.End();
        // It may have to go on after all, and then gives way anew.
        voice.nextFile.clear();
        // Adding a voice may move the others in memory, so `voice` mustn't be used afterwards. The
        // loop's count was taken beforehand and leaves the new one out.
        Begin(*voice.source, file, std::move(voice.next), 1, voice.object);
    }
}

void SoundMixer::MoveBuses(double step) {
    for (auto& [name, bus] : buses) {
        // The deepest duck wins; they don't add up. A voice still waiting for its recording
        // already pushes.
        float wanted = 0;
        for (const Voice& voice : voices) {
            const Sound& sound = *voice.source->sound;
            const float* const duck = sound.duck.Find(name);
            // What goes round and round never comes to its echo.
            const bool isLoud = !voice.IsEnding() && (sound.loop || !voice.IsEcho());
            if (duck && isLoud) wanted = std::min(wanted, *duck);
        }
        const float down = bus.pushedDown - giveWay * static_cast<float>(step);
        const float up = bus.pushedDown + comeBack * static_cast<float>(step);
        // On the way from 0 to -12 a step of 0.05 seconds allows -3 to 0.75, so it goes to -3.
        bus.pushedDown = std::clamp(wanted, down, up);
    }
}

bool SoundMixer::Move(Voice& voice, double step) {
    const Sound& sound = *voice.source->sound;
    voice.time += step;
    if (!voice.HasBegun()) {
        if (voice.IsEnding()) return false;
        if (!voice.sample->IsReady()) return sound.onDemand || voice.time < latest;
        voice.channel = output->Play(voice.sample, VolumeOf(voice), voice.pitch, sound.loop);
        // From here on it counts from the start of the sound, as bars and echo need it.
        voice.time = 0;
        // False when all channels were taken: the voice is dropped and not tried again.
        return voice.HasBegun();
    }
    if (!output->IsPlaying(voice.channel)) return false;
    voice.fade = std::clamp(voice.fade + voice.fadePerSecond * static_cast<float>(step), 0.0f, 1.0f);
    // The clamp gives exactly 0. That alone wouldn't do, since a fade-in begins at 0, too.
    if (voice.IsEnding() && voice.fade == 0) {
        output->Stop(voice.channel);
        return false;
    }
    output->SetVolume(voice.channel, VolumeOf(voice));
    return true;
}

float SoundMixer::VolumeOf(const Voice& voice) const {
    const Sound& sound = *voice.source->sound;
    const auto bus = buses.find(sound.bus);
    if (bus == buses.end()) return FromDecibels(sound.volume) * voice.fade;
    const auto& [volume, parameter, pushedDown] = bus->second;
    return FromDecibels(sound.volume + volume + pushedDown) * ParameterFor(parameter, voice.object) *
           voice.fade;
}

// The object's own value comes first, then the one for everything, then 1, which leaves a volume
// as it is.
float SoundMixer::ParameterFor(SoundId parameter, SoundObject object) const {
    if (const auto own = objects.find(object); own != objects.end()) {
        const auto value = own->second.parameters.find(parameter);
        if (value != own->second.parameters.end()) return value->second;
    }
    const auto value = parameters.find(parameter);
    return value == parameters.end() ? 1 : value->second;
}

void SoundMixer::SetAwake(bool awake) {
    if (output) output->SetPaused(!awake);
    // The stopwatch ran on while the app was away; without this the next step would count all of
    // that time.
    if (awake) lastStep = Clock::Current().Stopwatch();
}

}  // namespace Engine
