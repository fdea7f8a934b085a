#pragma once

#include <filesystem>
#include <optional>
#include <string>

#include "platform/core/PlatformEnvironment.h"

namespace Vuderaz::Platform {

// Which game asks for a platform, and where it runs.
struct VuderazPlatformOptions {
    // The game's name at the platform's services.
    std::string projectId = "dummy-token-id";
    PlatformEnvironment environment = PlatformEnvironment::Production;
    std::string bundleId = "com.loopride.game";
    std::string gameVersion = "1.0.0";
    std::string gameBuildNumber = "1";

    // Plays as this account instead of the one that the device remembers.
    std::optional<std::string> playerAccountId;
    // The player isn't signed in by the build; whoever sets this does it later.
    bool shouldSkipAuthentication = false;
    // Where the platform keeps its files; its own folder among the player's files when left empty.
    std::filesystem::path storagePath;
};

}  // namespace Vuderaz::Platform
