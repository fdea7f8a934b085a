#pragma once

#include <string>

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
};

}  // namespace Vuderaz::Platform
