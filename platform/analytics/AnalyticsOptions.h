#pragma once

#include <memory>
#include <string>

namespace Vuderaz::Platform {

namespace Analytics {
class IAnalytics;
}

struct AnalyticsOptions {
    // The game's name at the service that collects events.
    std::string vireoAppId;
    // Under which name earlier versions of the game reported. An install that they named keeps that name.
    std::string legacyAndroidVireoAppId;
    // Takes all events in place of the platform's own analytics, which then ask no player for consent.
    std::shared_ptr<Analytics::IAnalytics> customAnalytics;
    // Told with all events, so that those of developers can be left out.
    bool isDebugBuild = false;
};

}  // namespace Vuderaz::Platform
