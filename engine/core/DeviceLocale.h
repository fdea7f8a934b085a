#pragma once

#include <string>

namespace Engine {

// The language and the country that the player has set on the device: "pt", "BR". A game whose time is driven
// by hand finds "en", "US" everywhere, so that it runs alike on every machine.
struct DeviceLocale {
    std::string language = "en", country = "US";

    static DeviceLocale Current();
};

}  // namespace Engine
