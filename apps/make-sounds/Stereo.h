#pragma once

#include <cstddef>
#include <filesystem>
#include <vector>

namespace MakeSounds {

constexpr float rate = 44100;

// A recording as the ear weighs it: first the lift that the head gives to what is high, then a cut of the
// lowest.
std::vector<double> AsHeard(const std::vector<float>& side);

// A recording under way: two sides of equal length.
class Stereo {
public:
    std::vector<float> left, right;

    std::size_t Length() const { return left.size(); }
    float Seconds() const { return static_cast<float>(Length()) / rate; }
    void Resize(std::size_t frames) { left.resize(frames), right.resize(frames); }

    // Adds a sound from a moment on, equally to both sides. Grows as needed.
    void Mix(const std::vector<float>& sound, float at, float gain);
    void Mix(const Stereo& sound, float gain);
    void Scale(float gain);

    // Lays the walls of a room around it: `amount` of what comes back from them, 0 to 1.
    void AddRoom(float amount);
    // Makes it go round: what rings on past the end sounds at the beginning.
    void Loop(float seconds);
    // Cuts off the silence at its end and softens the cut.
    void Trim();

    // The loudness of its loudest stretch of that many seconds, in decibels, as ears weigh it: low tones
    // count less.
    float Loudness(float stretch) const;
    float Peak() const;
    // Bends what would rise above a height, as tape does: a thousandth of a second at the start of a knock is
    // not missed, and leaves room for other sounds.
    void RoundOffPeaks(float height);

    void Write(const std::filesystem::path& oggFile) const;
};

}  // namespace MakeSounds
