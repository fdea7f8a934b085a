#pragma once

#include <string>

#include "platform/core/TextMap.h"

namespace Vuderaz::Platform::Analytics {

// Where everybody reports what the player does.
class IAnalytics {
public:
    virtual ~IAnalytics() = default;

    virtual void SendEvent(const std::string& eventId, const TextMap& parameters = {},
                           bool oneTime = false) = 0;
};

}  // namespace Vuderaz::Platform::Analytics
