#pragma once

#include <array>

#include "platform/core/PlatformEnvironment.h"

namespace Vuderaz::Platform {

// Which environment suits a kind of build. The first that is set counts.
struct PlatformEnvironmentEvaluator {
    bool isDevelopment = false, isStaging = false, isAlpha = false, isProduction = false;
    bool isRetailBuild = true;

    constexpr PlatformEnvironment DetermineEnvironment() const {
        if (isDevelopment) return PlatformEnvironment::Development;
        if (isStaging) return PlatformEnvironment::Staging;
        if (isAlpha) return PlatformEnvironment::Alpha;
        if (isProduction || isRetailBuild) return PlatformEnvironment::Production;
        return PlatformEnvironment::Staging;
    }
};

// Those that developers may choose from.
inline constexpr std::array AvailableEnvironments{
    PlatformEnvironment::Development, PlatformEnvironment::Staging, PlatformEnvironment::Production};

}  // namespace Vuderaz::Platform
