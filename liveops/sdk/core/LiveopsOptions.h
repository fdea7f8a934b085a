#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/data/Members.h"
#include "liveops/core/logging/ILogger.h"

namespace Vuderaz::Platform {
class IPlatformNetworking;
namespace Analytics {
class IAnalytics;
}
}  // namespace Vuderaz::Platform

namespace VUV::Liveops {

struct Flag {
    std::string name;
    bool enable = false;

    static auto Fields() { return Engine::Members<&Flag::name, &Flag::enable>(); }
};

// What whoever runs the game decides, from afar if they like.
struct LiveopsRemoteConfig {
    bool enable = true;
    // How the game is known to the services.
    int gameId = 0;
    // A secret: it comes from the settings of whoever runs the game.
    std::string apiToken;
    // The events that may be sent; the usual ones where nothing is said.
    std::optional<std::vector<std::string>> analyticsWhiteList;
    // Of two with one name the first counts.
    std::vector<Flag> featureFlags;

    bool IsEnabled(const std::string& flag) const;
};

// What the SDK stands on.
struct LiveopsOptions {
    Vuderaz::Platform::IPlatformNetworking& networking;
    Vuderaz::Platform::Analytics::IAnalytics& analytics;
    LiveopsRemoteConfig remoteConfig;
    std::string playerId;
    std::shared_ptr<const Vuderaz::Logging::ILogger> logger = Vuderaz::Logging::NullLogger();
};

}  // namespace VUV::Liveops
