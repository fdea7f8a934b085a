#pragma once

#include <string>

#include "engine/data/Members.h"
#include "platform/core/PlatformEnvironment.h"
#include "platform/metagame/MetagameConnectionOptions.h"

namespace Game {

// One of the servers' worlds, each with players of its own. Where its game server isn't beside the others,
// its host and port stand in "configuration/GameEnvironment.json".
struct GameEnvironment {
    static auto Fields() {
        using Own = GameEnvironment;
        return Engine::Members<&Own::platformEnvironment, &Own::metagameStack, &Own::host, &Own::port,
                               &Own::pushId>();
    }
    // By its name: "Prod". Throws std::invalid_argument with all names for one that isn't there.
    static GameEnvironment Named(const std::string& name);

    // What developers have stored as "ServerStackOverride" takes the place of this one's.
    Vuderaz::Platform::MetagameConnectionOptions Connection() const;
    // Where the game server is found, whose certificate goes on naming it as ever: there ("127.0.0.1:3250"),
    // unless this says otherwise, or what developers have stored as "HostOverride" and "PortOverride".
    std::string GameServerAt(const std::string& usual) const;

    Vuderaz::Platform::PlatformEnvironment platformEnvironment =
        Vuderaz::Platform::PlatformEnvironment::Production;
    std::string metagameStack = "production";
    std::string host;
    int port = 0;
    // The game's name at the service that pushes notifications.
    std::string pushId = "6d0f4b1e-93c7-4a58-b2e6-1f7a0c85d934";
};

}  // namespace Game
