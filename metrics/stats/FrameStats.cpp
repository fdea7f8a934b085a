/*
 * Sums up frame rates or frame times as they arrive. The histogram and the extremes take each
 * value as measured, whereas error and variability take it cut off at the target on its better
 * side. PopulateStats reads from both.
 */
#include "metrics/stats/FrameStats.h"

#include <cmath>

#include "engine/frame/Screen.h"

namespace Vuderaz::Graphics {

FrameStats FrameStats::OfRate(int histogramPrecision) {
    constexpr int highest = 120;
    // A precision of 2 gives 240 classes, each half a frame a second wide; anything below 1 counts
    // as 1.
    return {Histogram(highest, highest * std::max(histogramPrecision, 1)), std::nullopt, true};
}

FrameStats FrameStats::OfTime(float targetShare, bool higherIsBetter) {
    constexpr int longest = 67;  // four frames, where there should be sixty a second
    return {Histogram(longest, longest), targetShare, higherIsBetter};
}

float FrameStats::Target() const {
    const auto rate = static_cast<float>(Engine::Screen::Current().targetFrameRate);
    // Half of a frame at 60 frames a second is 0.5 / 60 * 1000, about 8.33 milliseconds.
    return timeShare ? *timeShare / rate * 1000 : rate;
}

void FrameStats::AddMeasurement(float measurement) {
    histogram.Add(measurement);
    extremes.Add(measurement);
    // What is better than the target is no fault.
    const float target = Target();
    // With a target rate of 60, a measured 75 counts as 60, but 50 stays 50.
    const float counted = higherIsBetter ? std::min(target, measurement) : std::max(target, measurement);
    const auto samples = static_cast<float>(histogram.SampleCount());
    // The histogram has already counted this value, so there are samples - 1 steps between
    // neighbours. Values of 60, 50 and 56 under a target of 60 differ by 10 and 6, which makes (6
    // + 10 * 1) / 2 = 8.
    if (samples >= 2) variability = (std::abs(counted - last) + variability * (samples - 2)) / (samples - 1);
    last = counted;
    error = (std::abs(target - counted) + error * (samples - 1)) / samples;
}

void FrameStats::ClearData() {
    histogram.Clear();
    extremes = {};
    variability = error = last = 0;
}

std::vector<VellocStat> FrameStats::PopulateStats() const {
    constexpr int fewestForQuartiles = 5;
    constexpr float stable = 0.1f;  // within a tenth of the median
    const auto quartile = [&](float share) {
        return histogram.SampleCount() < fewestForQuartiles ? NAN : histogram.Quantile(share);
    };
    const float median = quartile(0.5f);
    return {{"Min", extremes.min},
            {"Max", extremes.max},
            {"Med", median},
            {"Stb", histogram.ShareBetween((1 - stable) * median, (1 + stable) * median)},
            {"Mae", error},
            {"Vrb", variability},
            {"Qt1", quartile(0.25f)},
            {"Qt3", quartile(0.75f)}};
}

}  // namespace Vuderaz::Graphics
