#pragma once

#include <cmath>
#include <functional>
#include <optional>

namespace Vuderaz::Graphics {

// How the device bears the game, as far as it tells; the rest isn't a number. Events are counted since the
// run began.
struct DeviceReadings {
    float batteryTemperature = NAN;  // in degrees Celsius
    float thermalStatus = NAN;       // 0 is cool, 6 about to switch off
    float memoryLow = NAN, memoryModerate = NAN, memoryCritical = NAN, memoryBackground = NAN;

    // Of a computer: how warm its battery is, if it has one, and how often its memory ran low.
    static std::optional<DeviceReadings> Read();
};

using DeviceSource = std::function<std::optional<DeviceReadings>()>;

}  // namespace Vuderaz::Graphics
