#pragma once

#include <string>

namespace Vuderaz::Platform {

struct QueuedRequestOptions {
    // Whether a failure is put before whoever handles those of the queue. Otherwise the queue just goes on.
    bool shouldHandleError = false;
};

// Names a request that waits for its turn, so that it can be taken back.
struct QueuedRequestMetadata {
    int identifier = 0;
    std::string route;
    QueuedRequestOptions options;
};

}  // namespace Vuderaz::Platform
