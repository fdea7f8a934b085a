#pragma once

#include <string>
#include <vector>

namespace Vuderaz::Platform {

// How the game makes itself known to the service of the remote configuration. A secret: it comes from the
// settings of whoever runs the game, or stays empty where the service only asks who plays.
struct RemoteConfigOptions {
    std::string user{};
    std::string password{};
    // A text for developers to look at in place of the service's, and others to choose from.
    std::string defaultDebugConfig{};
    std::vector<std::string> debugConfigs{};
};

}  // namespace Vuderaz::Platform
