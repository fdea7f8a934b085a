#pragma once

#include <string>

#include "engine/data/Members.h"

namespace Brannock {

// What the game tells of itself when it connects, as JSON: `JsonSerializer` writes and reads it.
struct Handshake {
    // Which of the servers' worlds it belongs to.
    std::string stack;
    std::string platform, buildNumber, version;
    // The device: its identifier first.
    std::string fiu, bundleId, deviceType, language, osVersion, region;
    // Who plays, and the secret that proves it.
    std::string tenantID, accountID, securityToken;

    static auto Fields() {
        using Own = Handshake;
        return Engine::Members<&Own::stack, &Own::platform, &Own::buildNumber, &Own::version, &Own::fiu,
                               &Own::bundleId, &Own::deviceType, &Own::language, &Own::osVersion,
                               &Own::region, &Own::tenantID, &Own::accountID, &Own::securityToken>();
    }
    friend bool operator==(const Handshake&, const Handshake&) = default;
};

}  // namespace Brannock
