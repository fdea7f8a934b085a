#pragma once

#include <memory>
#include <string>
#include <vector>

namespace Vuderaz::Platform {

namespace Analytics {
class IAnalytics;
class IAnalyticsLogger;
}  // namespace Analytics

struct AnalyticsOptions {
    // The game's name at the service that collects events.
    std::string vireoAppId;
    // Are told of each event as well.
    std::vector<std::shared_ptr<Analytics::IAnalyticsLogger>> loggers{};
    // Takes the place of the platform's own.
    std::shared_ptr<Analytics::IAnalytics> customAnalytics{};
};

}  // namespace Vuderaz::Platform
