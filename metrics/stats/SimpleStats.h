#pragma once

#include <algorithm>
#include <limits>

#include "metrics/stats/IVellocStats.h"

namespace Vuderaz::Graphics {

// The smallest and the largest of some values.
struct Extremes {
    float min = std::numeric_limits<float>::max(), max = std::numeric_limits<float>::lowest();

    void Add(float value) {
        min = std::min(min, value);
        max = std::max(max, value);
    }
};

// For what stays much the same: memory, temperatures.
class DefaultStats : public IVellocStats {
public:
    void AddMeasurement(float measurement) override {
        extremes.Add(measurement);
        const auto before = static_cast<float>(sampleAmount++);
        average = (measurement + average * before) / (before + 1);
    }
    int GetSampleAmount() const override { return sampleAmount; }
    void ClearData() override { *this = {}; }
    std::vector<VellocStat> PopulateStats() const override {
        return {{"Avg", average}, {"Min", extremes.min}, {"Max", extremes.max}};
    }

private:
    Extremes extremes;
    float average = 0;
    int sampleAmount = 0;
};

// For what only grows over the run: how far it has grown meanwhile.
class DeltaStats : public IVellocStats {
public:
    void AddMeasurement(float measurement) override {
        extremes.Add(measurement);
        ++sampleAmount;
    }
    int GetSampleAmount() const override { return sampleAmount; }
    void ClearData() override { *this = {}; }
    std::vector<VellocStat> PopulateStats() const override {
        return {{"Max", sampleAmount == 0 ? 0 : extremes.max - extremes.min}};
    }

private:
    Extremes extremes;
    int sampleAmount = 0;
};

}  // namespace Vuderaz::Graphics
