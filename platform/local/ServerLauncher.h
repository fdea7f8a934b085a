#pragma once

#include <string>

#include "engine/async/Task.h"
#include "engine/core/Result.h"
#include "engine/data/Members.h"

namespace Vuderaz::Platform {

// Where servers on the player's own machine are found: "127.0.0.1:8443".
struct LocalServers {
    // In the names of all the platform's services.
    std::string web;
    std::string time;
    // A file with the certificate of who vouches for them.
    std::string authority;
    // The game server, which speaks in its own way.
    std::string game;
    // What they take for a proof of who signs in. Only who may read their files knows it.
    std::string proof;
    // What lets reports of other players in.
    std::string reportsKey;

    static auto Fields() {
        return Engine::Members<&LocalServers::web, &LocalServers::time, &LocalServers::authority,
                               &LocalServers::game, &LocalServers::proof, &LocalServers::reportsKey>();
    }
};

// Starts servers on the player's own machine, and ends them when the last game goes that uses them. Phones
// have none.
class ServerLauncher {
public:
    virtual ~ServerLauncher() = default;

    // May be asked again when they have ended.
    virtual Engine::Task<Engine::Result<LocalServers>> Launch() = 0;
    virtual bool AreRunning() = 0;

    // Lets something go wrong that a developer wants to see: "drop match3.finish". They answer with a JSON
    // object.
    virtual Engine::Result<std::string> Order(const std::string& order) = 0;
};

// They are asked there from now on.
void UseServers(const LocalServers& servers);

}  // namespace Vuderaz::Platform
