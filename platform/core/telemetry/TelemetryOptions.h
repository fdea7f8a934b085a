#pragma once

#include <chrono>

#include "platform/core/TextMap.h"

namespace Vuderaz::Platform {

struct TelemetryOptions {
    // Which part of all devices sends its metrics, from 0 to 1.
    double samplingRate = 0;
    // Told with every metric.
    TextMap additionalGlobalTags;
    std::chrono::milliseconds flushInterval{10'000};
};

}  // namespace Vuderaz::Platform
