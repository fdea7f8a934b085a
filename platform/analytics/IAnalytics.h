#pragma once

#include <string>

#include "engine/core/Handle.h"
#include "platform/core/TextMap.h"

namespace Vuderaz::Platform::Analytics {

// Where everybody reports what the player does.
class IAnalytics : public Engine::Handled {
public:
    virtual void SendEvent(const std::string& eventId, const TextMap& parameters = {},
                           bool oneTime = false) = 0;
};

}  // namespace Vuderaz::Platform::Analytics
