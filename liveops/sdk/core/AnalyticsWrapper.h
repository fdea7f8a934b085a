#pragma once

#include <memory>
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
    // Without one the usual list holds; an empty one lets nothing through.
    using AllowList = std::optional<std::vector<std::string>>;

    AnalyticsWrapper(Vuderaz::Platform::Analytics::IAnalytics& analytics, const AllowList& allowed);

    // From now on, for whoever has a copy of this as well.
    void SetAllowList(const AllowList& allowed) const;

    // By what follows "liveops_sdk:", such as "offers:offer_valid".
    void SendEvent(const std::string& name, TextMap parameters = {}) const;

private:
    // May go before what is still under way, a purchase for instance. Then nobody hears the rest.
    Engine::Handle<Vuderaz::Platform::Analytics::IAnalytics> analytics;
    std::shared_ptr<std::set<std::string>> allowList = std::make_shared<std::set<std::string>>();
};

}  // namespace VUV::Liveops
