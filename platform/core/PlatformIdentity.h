#pragma once

#include <string>
#include <string_view>

#include "platform/core/PlatformEnvironment.h"

namespace Vuderaz::Platform {

// Which game this is and who plays it, as every request, log line and metric tells.
struct PlatformIdentity {
    std::string gameTokenId;
    PlatformEnvironment environment;
    std::string bundleId;
    std::string gameVersion;
    std::string gameBuildNumber;

    // The player's account, and the secret that proves it once the player is signed in. `PlatformPlayer`
    // keeps them up to date.
    std::string accountId;
    std::string securityToken;

    std::string TenantId() const { return gameTokenId + ':' + std::string(ToLowercaseString(environment)); }

    static constexpr std::string_view platformVersion = "1.37.0";
};

}  // namespace Vuderaz::Platform
