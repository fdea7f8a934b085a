#pragma once

#include "platform/core/logging/PlatformLogger.h"

namespace Vuderaz::Platform {

// Logs what went wrong in work that nobody waited for.
class UnhandledErrors {
public:
    explicit UnhandledErrors(PlatformLogger logger);
    void Dispose();
};

}  // namespace Vuderaz::Platform
