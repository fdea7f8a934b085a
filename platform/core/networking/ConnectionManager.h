#pragma once

#include <string>

#include "engine/storage/PreferenceStore.h"

namespace Vuderaz::Platform {

// What connects this device with others, as it says itself. A computer always reaches the servers that run on
// it, so that it has no say here: "Device.Network" stands for what a phone would tell, "WiFi", "Mobile
// Network" or "None".
class ConnectionManager {
public:
    static std::string Network() { return Engine::PreferenceStore::Current().Get("Device.Network", "WiFi"); }
    // Whether it's worth trying at all.
    static bool IsNetworkReachable() { return Network() != "None"; }
};

}  // namespace Vuderaz::Platform
