#pragma once

#include <string>

#include "platform/core/TextMap.h"
#include "platform/core/networking/PlatformServiceHosts.h"
#include "platform/metagame/Line.h"

namespace Vuderaz::Platform {

// How to reach the game server.
struct MetagameConnectionOptions {
    Brannock::Address server{std::string(PlatformServiceHosts::GameHost), 443};
    // Which of the servers' worlds the game belongs to.
    std::string stack = "production";
    // Writes what goes over the wire to the journal, without secrets.
    bool isOverheard = false;

    // How many attempts follow at once when the first one fails. Only the last failure is told.
    int connectionRetries = 0;
    // A connection that is lost opens again by itself, and `OnConnected` is told once more: the server
    // doesn't know the player then. The game does without, as it has to load anew in any case.
    bool isAutomaticReconnectionEnabled = false;
    // What else the server hears when the game connects.
    TextMap handshakeParameters = {};
    // One that its sender has taken back never leaves, and makes room for the next. Otherwise only nobody
    // hears of it.
    bool removeCanceledQueuedRequests = false;
};

}  // namespace Vuderaz::Platform
