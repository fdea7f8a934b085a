/*
 * Builds a sound by adding up single hits. Each layer of a recipe is unrolled into hits, and each
 * hit is generated as mono, filtered, trembled, evened out in loudness and mixed into one growing
 * stereo sound. A layer that holds a part recurses instead, handing down a place to which its own
 * time, pitch and decibels are added. The random generator is shared by these steps and seeded
 * once per take, so one draw more or less changes what follows it.
 */
#include "Synth.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "Instruments.h"

namespace MakeSounds {
namespace {

constexpr float pi = std::numbers::pi_v<float>;
constexpr float highest = 18000;

float FromSemitones(float semitones) { return std::exp2(semitones / 12); }
float FromDecibels(float decibels) { return std::pow(10.0f, decibels / 20); }

// Lets through what lies below, above or around a pitch that may move with every frame.
class Filter {
public:
    enum class Pass { Low, High, Band };

    // For a band, `width` is in octaves: 1 gives a damping of about 0.707, and less gives a
    // narrower band. Low and High ignore it and take the square root of 2, which gives no peak at
    // the edge.
    explicit Filter(Pass pass, float width = 1)
        : pass(pass),
          damping(pass == Pass::Band ? 2 * std::sinh(std::numbers::ln2_v<float> / 2 * width)
                                     : std::numbers::sqrt2_v<float>) {}

    // Must be called once per frame in order, since `first` and `second` carry the state over to
    // the next frame. The clamp keeps the tangent finite: 18000 stays below half the rate, where
    // it would run away.
    float Next(float in, float pitch) {
        const float g = std::tan(pi * std::clamp(pitch, 20.0f, highest) / rate);
        const float a1 = 1 / (1 + g * (g + damping));
        const float v3 = in - second;
        const float band = a1 * first + a1 * g * v3;
        const float low = second + a1 * g * first + a1 * g * g * v3;
        first = 2 * band - first;
        second = 2 * low - second;
        switch (pass) {
            case Pass::Low: return low;
            case Pass::High: return in - damping * band - low;
            case Pass::Band: return damping * band;
        }
        return in;
    }

private:
    Pass pass;
    float damping;
    float first = 0, second = 0;
};

// Takes the edge off the jump of a saw wave, which would else ring with tones that aren't there.
float Soften(float phase, float step) {
    // `step` is the phase gained per frame, so only what lies within one frame of the jump is
    // corrected. At phase 0 this gives -1, and the saw becomes 2 * 0 - 1 + 1 = 0, the middle of
    // its jump.
    if (phase < step) {
        const float t = phase / step;
        return t + t - t * t - 1;
    }
    if (phase > 1 - step) {
        const float t = (phase - 1) / step;
        return t * t + t + t + 1;
    }
    return 0;
}

float WaveAt(Layer::Kind kind, float phase, float step) {
    switch (kind) {
        case Layer::Kind::Triangle: return 4 * std::abs(phase - 0.5f) - 1;
        case Layer::Kind::Saw: return 2 * phase - 1 - Soften(phase, step);
        default: return std::sin(2 * pi * phase);
    }
}

// How loud a sound is over its time: it comes, stays and goes.
struct Shape {
    float attack, hold, decay, fade = 0;

    // With neither decay nor fade given the sound would stop dead, so it gets a decay of 0.1
    // seconds. Where both are given, At follows the fade.
    static Shape Of(const Layer& layer) {
        const bool isEndGiven = layer.decay > 0 || layer.fade > 0;
        return {layer.attack, layer.hold, isEndGiven ? layer.decay : 0.1f, layer.fade};
    }
    float Length() const { return attack + hold + std::max(decay, fade); }
    float At(float time) const {
        if (time < attack) return std::sin(pi / 2 * time / attack);
        const float gone = time - attack - hold;
        if (gone <= 0) return 1;
        if (fade > 0) return gone >= fade ? 0 : std::cos(pi / 2 * gone / fade);
        // Down by 60 decibels at the end, and then quite to nothing.
        const float part = gone / decay;
        return part >= 1 ? 0 : std::exp(-6.9f * part) * std::min(1.0f, (1 - part) * 10);
    }
};

// Brings a hit to one loudness, so that the levels in a recipe mean the same for whatever makes the sound:
// that of its loudest hundredth of a second.
void Even(std::vector<float>& sound, bool isNoise) {
    constexpr std::size_t window = 441;
    const std::vector<double> heard = AsHeard(sound);
    // `sum` moves along with the window: each square is added as it enters and taken off 441
    // frames later, so one pass is enough.
    double sum = 0, loudest = 0;
    for (std::size_t i = 0; i < heard.size(); ++i) {
        sum += heard[i] * heard[i];
        if (i >= window) sum -= heard[i - window] * heard[i - window];
        loudest = std::max(loudest, sum);
    }
    if (loudest <= 0) return;
    // Noise fills the whole ear, and so seems louder than a tone of the same strength.
    const double wanted = isNoise ? 0.11 : 0.2;
    const auto gain = static_cast<float>(wanted / std::sqrt(loudest / window));
    for (float& value : sound) value *= gain;
}

// What would be cut off in the middle goes out instead.
void SoftenEnd(std::vector<float>& sound) {
    const std::size_t soft = std::min<std::size_t>(sound.size(), 4000);
    for (std::size_t i = 0; i < soft; ++i) sound[sound.size() - 1 - i] *= static_cast<float>(i) / 4000;
}

std::vector<float> Silence(float seconds) {
    return std::vector<float>(static_cast<std::size_t>(seconds * rate) + 1);
}

}  // namespace

// Draws a number even when both ends are equal, so a layer without spread moves the generator on
// just as one with spread does.
float Synth::Between(float from, float to) {
    return from + (to - from) * static_cast<float>(random()) / static_cast<float>(std::mt19937::max());
}

// The seed counts the top layers: take 1 of a recipe with three starts from 7919 + 3 = 7922, so a
// fourth layer gives other random values throughout.
Stereo Synth::Make(const Recipe& recipe, int take) {
    // Not from the name: a recipe given a better one keeps its sound.
    random.seed(static_cast<std::uint32_t>(take) * 7919 + static_cast<std::uint32_t>(recipe.layers.size()));
    Stereo sound;
    Add(recipe, {}, sound);
    sound.AddRoom(recipe.room);
    return sound;
}

void Synth::Add(const Recipe& recipe, const Place& place, Stereo& sound) {
    for (const Layer& layer : recipe.layers) Add(layer, place, sound);
}

void Synth::Add(const Layer& layer, const Place& place, Stereo& sound) {
    // Pitches are taken in turn: 5 times with 2 pitches play 0, 1, 0, 1, 0, while 1 time with 3
    // pitches still plays all three.
    const int hits = std::max(layer.times, static_cast<int>(layer.pitches.size()));
    for (int i = 0; i < hits; ++i) {
        const auto number = static_cast<float>(i);
        Place hit = place;
        // At random, but the first one comes at once, and no long gap opens between two.
        const float part = layer.scatter / static_cast<float>(hits);
        // With a scatter of 1 second over 4 hits, `part` is 0.25: hit 1 is put off by 0.125 to
        // 0.375 seconds and hit 2 by 0.375 to 0.625, so they keep their order.
        hit.at += layer.at + number * layer.every + (i > 0 ? part * (number + Between(-0.5f, 0.5f)) : 0);
        hit.up += layer.up + number * layer.climb + Between(-layer.spread, layer.spread);
        hit.level += layer.level + number * layer.swell;
        if (layer.part) {
            Add(*layer.part, hit, sound);
            continue;
        }
        const Sweep* const pitch = layer.pitches.empty()
                                       ? nullptr
                                       : &layer.pitches[static_cast<std::size_t>(i) % layer.pitches.size()];
        sound.Mix(Hit(layer, pitch, hit.up), hit.at, FromDecibels(hit.level));
    }
}

// A struck or played layer needs at least one pitch, because the pointer is dereferenced here.
// Wave accepts null and makes noise of it.
std::vector<float> Synth::Hit(const Layer& layer, const Sweep* pitch, float up) {
    std::vector<float> sound;
    switch (layer.kind) {
        case Layer::Kind::Struck: sound = Strike(layer, *pitch, up); break;
        case Layer::Kind::Played: sound = Instrument(layer, *pitch, up); break;
        default: sound = Wave(layer, pitch, up); break;
    }
    const float travel = layer.glide > 0 ? layer.glide : static_cast<float>(sound.size()) / rate;
    const auto filter = [&](const std::optional<Sweep>& where, Filter::Pass pass) {
        if (!where) return;
        Filter through(pass, layer.width);
        // Noise has no pitch, so what is let through moves instead.
        const float moved = pitch ? 1 : FromSemitones(up);
        for (std::size_t i = 0; i < sound.size(); ++i) {
            sound[i] = through.Next(sound[i], moved * where->At(static_cast<float>(i) / rate / travel));
        }
    };
    filter(layer.low, Filter::Pass::Low);
    filter(layer.high, Filter::Pass::High);
    filter(layer.band, Filter::Pass::Band);
    // Once more for noise: a breath, not a hiss.
    if (layer.kind == Layer::Kind::Noise) filter(layer.band, Filter::Pass::Band);
    for (std::size_t i = 0; i < sound.size() && layer.trembleRate > 0; ++i) {
        const float turn = layer.trembleRate * static_cast<float>(i) / rate;
        sound[i] *= 1 - layer.trembleDepth * (0.5f + 0.5f * std::cos(2 * pi * turn));
    }
    // Comes last because filters and tremble change the loudness. The recipe's level is put on
    // later, when the hit is mixed in.
    Even(sound, layer.kind == Layer::Kind::Noise);
    return sound;
}

std::vector<float> Synth::Wave(const Layer& layer, const Sweep* pitch, float up) {
    const Shape shape = Shape::Of(layer);
    const float travel = layer.glide > 0 ? layer.glide : shape.Length();
    const float moved = FromSemitones(up);
    std::vector<float> sound = Silence(shape.Length());
    // The phase is summed frame by frame instead of worked out from the time, because the pitch
    // moves and the wave must not jump when it does.
    float phase = 0;
    for (std::size_t i = 0; i < sound.size(); ++i) {
        const float time = static_cast<float>(i) / rate;
        if (!pitch) {
            sound[i] = shape.At(time) * Between(-1, 1);
            continue;
        }
        const float vibrato = layer.vibratoDepth * std::sin(2 * pi * layer.vibratoRate * time);
        // The cap also holds the step under half a turn, so the two corrections in Soften can't
        // overlap.
        const float hertz = std::min(pitch->At(time / travel) * moved * FromSemitones(vibrato), highest);
        sound[i] = shape.At(time) * WaveAt(layer.kind, phase, hertz / rate);
        phase += hertz / rate;
        phase -= std::floor(phase);
    }
    return sound;
}

std::vector<float> Synth::Strike(const Layer& layer, const Sweep& pitch, float up) {
    const Material& material = *FindMaterial(layer.of);
    const float decay = layer.decay > 0 ? layer.decay : material.decay;
    std::vector<float> sound = Silence(decay);
    const float travel = layer.glide > 0 ? layer.glide : decay;
    const float moved = FromSemitones(up);
    for (const Mode& mode : material.modes) {
        // Each mode is put out of tune by up to 0.3 percent, 997 to 1003 for 1000 hertz, so takes
        // differ. The number is drawn before the mode may be skipped, which leaves later modes
        // their own draws.
        const float ratio = mode.pitch * moved * Between(0.997f, 1.003f);
        if (pitch.At(0) * ratio > highest) continue;
        const Shape shape{std::max(layer.attack, 0.0005f), 0, decay * mode.length};
        float phase = 0;
        for (std::size_t i = 0; i < sound.size(); ++i) {
            const float time = static_cast<float>(i) / rate;
            sound[i] += mode.strength * shape.At(time) * std::sin(2 * pi * phase);
            phase += pitch.At(time / travel) * ratio / rate;
            phase -= std::floor(phase);
        }
    }
    return sound;
}

std::vector<float> Synth::Instrument(const Layer& layer, const Sweep& pitch, float up) {
    const int instrument = *FindInstrument(layer.of);
    // A musician is made when its instrument is first asked for, and kept for later hits and
    // recipes.
    const auto player = players.try_emplace(instrument, instrument).first;
    // 440 hertz is note 69 and an octave is 12 notes, so 220 with `up` at 1 gives 58. The result
    // is rounded to a whole semitone below, and only the start of the sweep counts.
    const float semitones = 69 + 12 * std::log2(pitch.At(0) / 440) + up;
    const float length = layer.hold > 0 ? layer.hold : 0.2f;
    const float ringing = layer.fade > 0 ? layer.fade : 0.8f;
    const Note note{static_cast<int>(std::lround(semitones)), 0, length, 0.85f};
    const Stereo played = player->second.Play({note}, length + ringing);
    std::vector<float> sound(played.Length());
    for (std::size_t i = 0; i < sound.size(); ++i) sound[i] = played.left[i] + played.right[i];
    SoftenEnd(sound);
    return sound;
}

}  // namespace MakeSounds
