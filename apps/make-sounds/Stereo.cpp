/*
 * Holds the arithmetic on two-sided sound: mixing, a room made of echoes, closing a loop,
 * trimming, measuring loudness, rounding off peaks, and writing through sox. The methods work in
 * place on `left` and `right`, which are walked with one index and so must stay equally long.
 * AddRoom runs both sides through several Echo and then Blur objects, which remember past samples
 * and have to be fed in order. Loudness measures a filtered copy and leaves the sound as it is.
 */
#include "Stereo.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <stdexcept>
#include <string>

namespace MakeSounds {
namespace {

// A sound that comes back from one pair of walls again and again, duller each time.
class Echo {
public:
    // The delay is in samples and must not be 0, as the place in the line is taken modulo its
    // length. `back` stays below 1 so that the echo dies away.
    Echo(std::size_t delay, float back) : line(delay), back(back) {}

    float Next(float in) {
        const float out = line[at];
        // Moves only 0.6 of the way to each new value, which smooths out fast changes. Since the
        // smoothed value goes back into the line, every round loses more of the high tones.
        dull += 0.6f * (out - dull);
        line[at] = in + dull * back;
        at = (at + 1) % line.size();
        return out;
    }

private:
    std::vector<float> line;
    float back;
    float dull = 0;
    std::size_t at = 0;
};

// Blurs echoes into each other without colouring them.
class Blur {
public:
    explicit Blur(std::size_t delay) : line(delay) {}

    float Next(float in) {
        const float before = line[at];
        line[at] = in + before * 0.5f;
        at = (at + 1) % line.size();
        // A single 1 comes out as -0.5 at once, then as 1, 0.5, 0.25 and so on, one delay apart.
        return before - in * 0.5f;
    }

private:
    std::vector<float> line;
    std::size_t at = 0;
};

}  // namespace

// By the broadcasters' standard, ITU-R BS.1770, for 44.1 kHz.
std::vector<double> AsHeard(const std::vector<float>& side) {
    struct Stage {
        double b0, b1, b2, a1, a2;
    };
    // These numbers hold for one sample rate only; another rate needs others.
    constexpr std::array<Stage, 2> stages{{
        {1.5308412300503478, -2.6509799951547297, 1.1690790799215869, -1.6636551132560204,
         0.7125954280732254},
        {1, -2, 1, -1.9891696736297957, 0.9891990357870394},
    }};
    std::vector<double> heard(side.begin(), side.end());
    for (const Stage& s : stages) {
        double x1 = 0, x2 = 0, y1 = 0, y2 = 0;
        for (double& value : heard) {
            const double y = s.b0 * value + s.b1 * x1 + s.b2 * x2 - s.a1 * y1 - s.a2 * y2;
            // The older values must move first, and x1 must take the input before `value` is
            // overwritten with the result, which the next stage reads.
            x2 = x1, x1 = value, y2 = y1, y1 = y;
            value = y;
        }
    }
    return heard;
}

void Stereo::Mix(const std::vector<float>& sound, float at, float gain) {
    // A time before the start counts as 0. The sound grows if needed and is never cut.
    const auto from = static_cast<std::size_t>(std::max(at, 0.0f) * rate);
    if (Length() < from + sound.size()) Resize(from + sound.size());
    for (std::size_t i = 0; i < sound.size(); ++i) {
        left[from + i] += sound[i] * gain;
        right[from + i] += sound[i] * gain;
    }
}

void Stereo::Mix(const Stereo& sound, float gain) {
    if (Length() < sound.Length()) Resize(sound.Length());
    for (std::size_t i = 0; i < sound.Length(); ++i) {
        left[i] += sound.left[i] * gain;
        right[i] += sound.right[i] * gain;
    }
}

void Stereo::Scale(float gain) {
    for (std::vector<float>* side : {&left, &right}) {
        for (float& value : *side) value *= gain;
    }
}

void Stereo::AddRoom(float amount) {
    if (amount <= 0) return;
    // Leaves 0.7 seconds for the echoes to fade after the sound itself has ended.
    Resize(Length() + static_cast<std::size_t>(0.7f * rate));
    // Delays without common factors, a little longer on the right: the room is as wide as it is deep.
    const auto fill = [&](std::vector<float>& side, std::size_t wider) {
        std::array<Echo, 6> echoes{Echo{1116 + wider, 0.78f}, Echo{1277 + wider, 0.77f},
                                   Echo{1422 + wider, 0.76f}, Echo{1557 + wider, 0.75f},
                                   Echo{1188 + wider, 0.78f}, Echo{1356 + wider, 0.76f}};
        std::array<Blur, 3> blurs{Blur{556 + wider}, Blur{341 + wider}, Blur{225 + wider}};
        for (std::size_t i = 0; i < side.size(); ++i) {
            const float in = (left[i] + right[i]) * 0.5f;
            float out = 0;
            for (Echo& echo : echoes) out += echo.Next(in);
            for (Blur& blur : blurs) out = blur.Next(out);
            side[i] = out * 0.35f;
        }
    };
    // Kept apart until both sides are done, because each side is filled from the middle of the
    // original left and right.
    Stereo room;
    room.Resize(Length());
    fill(room.left, 0);
    fill(room.right, 23);
    for (std::size_t i = 0; i < Length(); ++i) {
        left[i] += room.left[i] * amount;
        right[i] += room.right[i] * amount;
    }
}

void Stereo::Loop(float seconds) {
    const auto length = static_cast<std::size_t>(std::lround(seconds * rate));
    for (std::vector<float>* side : {&left, &right}) {
        // With a length of 100, sample 230 is added to sample 30, so a tail longer than the loop
        // wraps several times. Only samples behind the loop are read and only those within it
        // change, so nothing is added twice. The length must be at least one sample.
        for (std::size_t i = length; i < side->size(); ++i) (*side)[i % length] += (*side)[i];
    }
    Resize(length);
}

void Stereo::Trim() {
    // About 54 decibels below the peak. If all is silent this is 0, nothing lies below it, and
    // nothing is cut.
    const float silent = Peak() * 0.002f;
    std::size_t end = Length();
    while (end > 0 && std::abs(left[end - 1]) < silent && std::abs(right[end - 1]) < silent) --end;
    Resize(end);
    // Fades the last 600 samples, about 14 ms, down to 0 at the very end, so that the cut doesn't
    // click.
    const std::size_t soft = std::min<std::size_t>(end, 600);
    for (std::size_t i = 0; i < soft; ++i) {
        const float gain = static_cast<float>(i) / static_cast<float>(soft);
        left[end - 1 - i] *= gain;
        right[end - 1 - i] *= gain;
    }
}

float Stereo::Loudness(float stretch) const {
    const std::vector<double> l = AsHeard(left), r = AsHeard(right);
    // A sound shorter than the stretch is measured as a whole, and an empty one counts as -100.
    const std::size_t window = std::min(l.size(), static_cast<std::size_t>(stretch * rate));
    if (window == 0) return -100;
    // Starting above 0 keeps the logarithm finite for silence.
    double sum = 0, loudest = 1e-12;
    for (std::size_t i = 0; i < l.size(); ++i) {
        sum += l[i] * l[i] + r[i] * r[i];
        // Drops the sample that leaves the window, so each step costs the same however long the
        // window is. With a window of 3, sample 3 comes in and sample 0 goes.
        if (i >= window) sum -= l[i - window] * l[i - window] + r[i - window] * r[i - window];
        if (i + 1 >= window) loudest = std::max(loudest, sum);
    }
    return static_cast<float>(-0.691 + 10 * std::log10(loudest / static_cast<double>(window)));
}

float Stereo::Peak() const {
    float peak = 0;
    for (std::size_t i = 0; i < Length(); ++i) peak = std::max({peak, std::abs(left[i]), std::abs(right[i])});
    return peak;
}

void Stereo::RoundOffPeaks(float height) {
    // Up to 0.6 of the height nothing changes; what lies above is bent by tanh and never passes
    // `height`, which must be above 0. For height 1, a value of 1 becomes 0.6 + 0.4 * tanh(1),
    // about 0.9. The curve joins the straight part with the same slope, so there is no kink.
    const float straight = height * 0.6f, rest = height - straight;
    for (std::vector<float>* side : {&left, &right}) {
        for (float& value : *side) {
            const float over = std::abs(value) - straight;
            if (over > 0) value = std::copysign(straight + rest * std::tanh(over / rest), value);
        }
    }
}

void Stereo::Write(const std::filesystem::path& oggFile) const {
    // One side says it all where both are the same, in half the space.
    const bool isMono = left == right;
    std::vector<float> frames;
    frames.reserve(Length() * 2);
    for (std::size_t i = 0; i < Length(); ++i) {
        frames.push_back(left[i]);
        if (!isMono) frames.push_back(right[i]);
    }
    // Whatever letters its folders have, the shell takes none for its own.
    ::setenv("FILE", oggFile.c_str(), 1);
    // It tells nobody that the disk is full, but then there is less to read than was written.
    const std::string command =
        "sox -V1 -t f32 -r 44100 -c " + std::string(isMono ? "1" : "2") +
        " - -C 4 \"$FILE\" && test \"$(sox --info -s \"$FILE\")\" = " + std::to_string(Length());
    // The child inherits FILE, so it has to be set before this. It is set for the whole process,
    // so two calls must not overlap.
    std::FILE* const sox = ::popen(command.c_str(), "w");
    if (!sox) throw std::runtime_error("sox can't be started");
    const std::size_t written = std::fwrite(frames.data(), sizeof(float), frames.size(), sox);
    // pclose comes first in the condition so that it runs in any case. It waits for the command,
    // whose status also tells whether the file holds as many samples as expected.
    if (::pclose(sox) != 0 || written != frames.size()) {
        throw std::runtime_error("sox can't write " + oggFile.string());
    }
}

}  // namespace MakeSounds
