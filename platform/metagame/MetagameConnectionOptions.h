#pragma once

#include <chrono>
#include <string>

#include "platform/core/TextMap.h"

namespace Vuderaz::Platform {

// How to reach the game server.
struct MetagameConnectionOptions {
    std::string host;
    int port = 0;
    // What the game tells of itself when it connects, besides who plays.
    TextMap handshakeParameters;
    // The certificate file among the game's own that vouches for the server. Without one the connection is
    // open to whoever listens.
    std::string certificateName;
    int connectionRetries = 0;
    std::chrono::seconds connectionTimeout{4};
    bool isAutomaticReconnectionEnabled = true;
    bool removeCanceledQueuedRequests = false;
};

}  // namespace Vuderaz::Platform
