#pragma once

#include <functional>
#include <string>

#include "engine/core/Crypto.h"
#include "engine/core/Result.h"

namespace Vuderaz::Platform {

struct ConfigurationOptions {
    // Told how the first fetch went.
    std::function<void(const Engine::Result<>&)> initialized{};
    std::string defaultScope = "client-config";
    bool disableFetchOnInit = false;
    float defaultTimeoutInSeconds = 3;
    // Whether the game brings copies of its own, for when nothing else is at hand:
    // content/Configuration/FallbackConfigs/production/client-config.json
    bool enableLocalFallbackConfigs = false;
    // Keeps players from changing their game's configuration by hand. It is no secret worth the name: whoever
    // wants a better one sets it here. In Base64.
    std::string cacheKey = "Qm7tVa2pLx9cRkEwHs4nUd8yGo6iJb1fZq3vTe5rNc0=";
    std::string cacheKeyStart = "Rt5kLm2QvZ8aHe3Jc9XyPg==";
};

}  // namespace Vuderaz::Platform
