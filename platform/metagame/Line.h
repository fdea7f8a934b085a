#pragma once

#include <chrono>
#include <functional>
#include <memory>
#include <string>

#include "engine/core/Result.h"
#include "protocol/connection/Frame.h"

namespace Brannock {

// Whoever has one of these keys is the server, and nobody else, whichever authority vouches for them.
class PinnedKeys {
public:
    // Takes the server's certificate as a text. From then on its key is asked for. False for what is none.
    bool Add(const std::string& certificate);
    void Clear() { keys.clear(); }
    // Until another one is added.
    bool isSkipped = false;

    // As `Engine::WebWay` has them.
    std::string List() const { return isSkipped ? "" : keys; }

private:
    std::string keys;
};

struct Address {
    std::string host;
    int port = 0;
    // How long to wait for a server that says nothing.
    std::chrono::seconds patience{4};
    // How long to wait for an answer while the server goes on talking.
    std::chrono::seconds patienceWithAnswers{10};
    PinnedKeys pinnedKeys = {};
    // Without TLS, which works on this machine alone.
    bool isPlain = false;
};

// Carries frames to the game server and back. It opens when it is made; what is sent before it stands goes
// out then. Whoever lets go of it hangs up.
class Line {
public:
    // Called on a thread of the line's own, one call after the other. The end comes once, and last.
    struct Listener {
        std::function<void(Frame)> onFrame;
        std::function<void(const Engine::Exception& reason)> onEnd;
    };

    virtual ~Line() = default;

    virtual void Send(const Frame& frame) = 0;
    // A request for whose answer somebody else sets the time: however long it takes, the line stays.
    virtual void SendPatiently(const Frame& request) { Send(request); }
    // How many milliseconds the server's last answer to a sign of life took.
    virtual int Quality() const { return 0; }
};

using LineMaker = std::function<std::unique_ptr<Line>(const Address&, Line::Listener)>;

}  // namespace Brannock
