#pragma once

#include <optional>
#include <utility>

#include "metrics/stats/Histogram.h"
#include "metrics/stats/SimpleStats.h"

namespace Vuderaz::Graphics {

// For what should be the same in every frame and reach a target: how even it was, and how far off.
class FrameStats : public IVellocStats {
public:
    // In frames a second.
    static FrameStats OfRate(int histogramPrecision);
    // In milliseconds; the target is a share of what the target frame rate gives each frame.
    static FrameStats OfTime(float targetShare, bool higherIsBetter);

    void AddMeasurement(float measurement) override;
    int GetSampleAmount() const override { return histogram.SampleCount(); }
    void ClearData() override;
    std::vector<VellocStat> PopulateStats() const override;

private:
    FrameStats(Histogram histogram, std::optional<float> timeShare, bool higherIsBetter)
        : histogram(std::move(histogram)),
          timeShare(timeShare),
          higherIsBetter(higherIsBetter) {}
    float Target() const;

    Histogram histogram;
    std::optional<float> timeShare;  // none for rates
    bool higherIsBetter;

    Extremes extremes;
    float variability = 0;  // how far one value lies from the next, on average
    float error = 0;        // how far values miss the target, on average
    float last = 0;
};

}  // namespace Vuderaz::Graphics
