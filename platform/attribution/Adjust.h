#pragma once

#include <string>

#include "platform/core/logging/PlatformLogger.h"

namespace Vuderaz::Platform {

// The attribution service before Singular. It reports nothing any more, and says so to whoever still calls
// it.
class Adjust {
public:
    explicit Adjust(PlatformLogger logger) : logger(std::move(logger)) {}

    void LogEvent(const std::string& eventId) const;

private:
    PlatformLogger logger;
};

}  // namespace Vuderaz::Platform
