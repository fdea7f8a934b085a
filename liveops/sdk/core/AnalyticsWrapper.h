#pragma once

#include <optional>
#include <set>
#include <string>
#include <vector>

#include "platform/analytics/IAnalytics.h"

namespace VUV::Liveops {

using Vuderaz::Platform::TextMap;

// Of the SDK itself, as every event tells it.
inline constexpr const char* sdkVersion = "2.5.0";

// What the SDK tells of itself. Whoever runs the game says which of it may be told.
class AnalyticsWrapper {
public:
    // Without a list the usual one holds; an empty one lets nothing through.
    AnalyticsWrapper(Vuderaz::Platform::Analytics::IAnalytics& analytics,
                     const std::optional<std::vector<std::string>>& allowList);

    // By what follows "liveops_sdk:", such as "offers:offer_valid".
    void SendEvent(const std::string& name, TextMap parameters = {}) const;

private:
    Vuderaz::Platform::Analytics::IAnalytics* analytics;
    std::set<std::string> allowList;
};

}  // namespace VUV::Liveops
