#pragma once

#include <functional>

#include "platform/core/Results.h"

namespace Vuderaz::Platform {

struct WalletOptions {
    // Once the wallet was opened, or couldn't be: a `WalletError` tells why.
    std::function<void(const Result<>&)> initialized;
};

}  // namespace Vuderaz::Platform
