#pragma once

#include <filesystem>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

// A server over TLS of one test's own, on this machine. It says whatever the test wants, also what no proper
// server would.
class TestServer {
public:
    class Peer {
    public:
        virtual ~Peer() = default;
        // False once the other side has hung up.
        virtual bool Write(std::string_view bytes) = 0;
        // What comes next; nothing once the other side has hung up.
        virtual std::string Read() = 0;

        void WaitUntilItHangsUp() {
            while (!Read().empty()) {
            }
        }
    };
    // For what isn't HTTP. The connection ends with the call.
    using Talk = std::function<void(Peer& peer)>;
    // Called on a thread of its own with each request: its first line, its headers and its body.
    using Play = std::function<void(Peer& peer, const std::string& request)>;

    explicit TestServer(Play play);
    explicit TestServer(Talk talk);
    ~TestServer();

    // "https://127.0.0.1:40123"
    std::string Address() const;
    // The certificate that vouches for it.
    std::filesystem::path Certificate() const;

private:
    class Machine;
    std::unique_ptr<Machine> machine;
};
