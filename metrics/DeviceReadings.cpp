#include "metrics/DeviceReadings.h"

#include <cstdlib>
#include <filesystem>

#include "engine/frame/AppState.h"
#include "engine/storage/Files.h"

namespace Vuderaz::Graphics {

std::optional<DeviceReadings> DeviceReadings::Read() {
    namespace fs = std::filesystem;
    DeviceReadings readings;
    readings.memoryLow = static_cast<float>(Engine::AppState::Current().LowMemoryWarnings());
    std::error_code none;
    for (const fs::directory_entry& supply : fs::directory_iterator("/sys/class/power_supply", none)) {
        const auto tenths = Engine::ReadWholeFile(supply.path() / "temp");
        if (tenths) readings.batteryTemperature = std::strtof(tenths->c_str(), nullptr) / 10;
    }
    return readings;
}

}  // namespace Vuderaz::Graphics
