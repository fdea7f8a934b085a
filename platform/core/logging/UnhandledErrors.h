#pragma once

#include <memory>

#include "platform/core/logging/PlatformLogger.h"

namespace Vuderaz::Platform {

// Logs what went wrong in work that nobody waited for, and errors that end the whole game.
class UnhandledErrors {
public:
    UnhandledErrors(PlatformLogger logger, std::shared_ptr<LogOutput> output);
    void Dispose();
};

}  // namespace Vuderaz::Platform
