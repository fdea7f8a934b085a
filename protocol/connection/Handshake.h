#pragma once

#include <string>

#include "engine/core/OrderedMap.h"
#include "engine/data/ReadData.h"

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

    // What else a game wants to tell. All above goes before it, but for the stack.
    Engine::OrderedMap<std::string, std::string> more{};

    Engine::Json ToJson() const {
        Engine::Json all = Engine::DataWriter().Write(*this);
        for (const auto& [name, value] : more) {
            if (!all.contains(name) || name == "stack") all[name] = value;
        }
        return all;
    }

    static auto Fields() {
        using Own = Handshake;
        return Engine::Members<&Own::stack, &Own::platform, &Own::buildNumber, &Own::version, &Own::fiu,
                               &Own::bundleId, &Own::deviceType, &Own::language, &Own::osVersion,
                               &Own::region, &Own::tenantID, &Own::accountID, &Own::securityToken>();
    }
    friend bool operator==(const Handshake&, const Handshake&) = default;
};

}  // namespace Brannock
