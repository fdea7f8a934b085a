#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "localization/time/ServerClock.h"

namespace Vuderaz::Services {

// Asks time servers with the simple form of the network time protocol. Each time it turns to the next one on
// its list, so that a silent server is soon passed over.
class NtpClock : public ServerClock {
public:
    // "time.example.com", or with a port of its own "127.0.0.1:12300".
    explicit NtpClock(std::vector<std::string> servers) : servers(std::move(servers)) {}

    void Sync() override;
    std::optional<Engine::DateTime> GetServerTime() override;

    // What a server's packet says; none unless it is an answer from a server that knows the time.
    static std::optional<Engine::DateTime> ReadAnswer(std::span<const std::uint8_t> packet);

private:
    class Lookup;
    class Socket;

    std::vector<std::string> servers;
    std::size_t lastServer = 0;
    std::shared_ptr<Lookup> lookup;
    std::shared_ptr<Socket> socket;
    std::optional<Engine::DateTime> time;
};

}  // namespace Vuderaz::Services
