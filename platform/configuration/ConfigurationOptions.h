#pragma once

#include <functional>
#include <string>

#include "engine/core/Result.h"

namespace Vuderaz::Platform {

struct ConfigurationOptions {
    // Told how the first fetch went.
    std::function<void(const Engine::Result<>&)> initialized;
    std::string defaultScope = "client-config";
    bool disableFetchOnInit = false;
    float defaultTimeoutInSeconds = 3;
};

}  // namespace Vuderaz::Platform
