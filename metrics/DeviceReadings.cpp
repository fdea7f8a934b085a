#include "metrics/DeviceReadings.h"

#include <cstdlib>
#include <filesystem>

#include "engine/storage/Files.h"

namespace Vuderaz::Graphics {

std::optional<DeviceReadings> DeviceReadings::Read() {
    namespace fs = std::filesystem;
    std::error_code none;
    for (const fs::directory_entry& supply : fs::directory_iterator("/sys/class/power_supply", none)) {
        const auto tenths = Engine::ReadWholeFile(supply.path() / "temp");
        if (tenths) return DeviceReadings{.batteryTemperature = std::strtof(tenths->c_str(), nullptr) / 10};
    }
    return std::nullopt;
}

}  // namespace Vuderaz::Graphics
