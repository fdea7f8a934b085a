#pragma once

#include <memory>
#include <vector>

#include "metrics/VellocLogger.h"

namespace Vuderaz::Graphics {

// A stretch of play under one name, and what was measured in it: of each figure a sum of all its values.
class Marker {
public:
    struct Metric {
        LoggerPtr logger;
        std::unique_ptr<IVellocStats> stats;
    };

    void ProcessValue(const LoggerPtr& logger, float value);
    // Drops the next values, as what begins is never like what follows.
    void SetWarmUp(int discardedValues) { warmUp = discardedValues; }
    // Goes on from nothing.
    void ClearData();

    // In the order in which they first had a value.
    const std::vector<Metric>& Metrics() const { return metrics; }

private:
    std::vector<Metric> metrics;
    int warmUp = 0;
};

}  // namespace Vuderaz::Graphics
