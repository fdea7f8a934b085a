#pragma once

#include <functional>

#include "platform/core/Results.h"

namespace Vuderaz::Platform {

struct ClansOptions {
    // Once the service knows the player, or couldn't get to know them.
    std::function<void(const Result<>&)> initialized;
};

}  // namespace Vuderaz::Platform
