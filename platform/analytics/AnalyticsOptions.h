#pragma once

#include <string>

namespace Vuderaz::Platform {

struct AnalyticsOptions {
    // The game's name at the service that collects events.
    std::string vireoAppId;
};

}  // namespace Vuderaz::Platform
