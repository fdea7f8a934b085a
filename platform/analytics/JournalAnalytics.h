#pragma once

#include "platform/analytics/IAnalytics.h"

namespace Vuderaz::Platform::Analytics {

// Writes events down where developers read them, and tells nobody.
class JournalAnalytics : public IAnalytics {
public:
    void SendEvent(const std::string& eventId, const TextMap& parameters, bool oneTime) override;
};

}  // namespace Vuderaz::Platform::Analytics
