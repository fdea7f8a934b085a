#pragma once

#include "platform/core/TextMap.h"

namespace Vuderaz::Platform {

class IPlatformDeviceInfo;

// What a device can do, as analytics want it: its system, its memory and processor, its screen, and what the
// game may count on when it draws.
TextMap DeviceParameters(const IPlatformDeviceInfo& device);

long MemoryInMegabytes();
// Dots an inch of the screen. Desktops rarely know better.
constexpr int screenDpi = 96;

}  // namespace Vuderaz::Platform
