/*
 * Stands in for a launcher where servers run already: it hands out the addresses it was given, and
 * starts and ends nothing.
 */
#pragma once

#include <utility>

#include "platform/local/ServerLauncher.h"

namespace Vuderaz::Platform {

// Servers that somebody else has started, and keeps running.
class KnownServers : public ServerLauncher {
public:
    explicit KnownServers(LocalServers servers) : servers(std::move(servers)) {}

    Engine::Task<Engine::Result<LocalServers>> Launch() override { co_return servers; }
    // Nothing is checked, as there is no process here to watch.
    bool AreRunning() override { return true; }
    Engine::Result<std::string> Order(const std::string& /*order*/) override {
        return Engine::MakeError("Only the game that has started the servers can give them orders");
    }

private:
    const LocalServers servers;
};

}  // namespace Vuderaz::Platform
