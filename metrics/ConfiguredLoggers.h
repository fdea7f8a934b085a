#pragma once

#include <vector>

#include "metrics/DeviceReadings.h"
#include "metrics/MemoryReadings.h"
#include "metrics/Sampled.h"
#include "metrics/SegmentedFrameTimer.h"
#include "metrics/VellocConfig.h"
#include "metrics/VellocLogger.h"

namespace Vuderaz::Graphics {

// Where figures come from.
struct FigureSources {
    const SegmentedFrameTimer& timer;
    const Sampled<MemoryReadings>& memory;
    const Sampled<DeviceReadings>* device;  // none where the device tells nothing
};

// Those figures that the configuration asks for, and that can be had here.
std::vector<LoggerPtr> ConfiguredLoggers(const VellocConfig& config, FigureSources sources);

}  // namespace Vuderaz::Graphics
