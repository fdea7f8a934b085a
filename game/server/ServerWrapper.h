#pragma once

#include <functional>
#include <type_traits>

#include "protocol/ServerRoute.h"

namespace Vuderaz::Platform {
class MetagameServerError;
}

namespace Game {

// The one gate through which the game talks to its server.
class ServerWrapper {
public:
    // Off, the game plays by its own rules, against bots.
    static inline bool UseServer = false;

    template <class Answer>
    using OnSuccess = std::function<void(const Answer&)>;
    using OnError = std::function<void(const Vuderaz::Platform::MetagameServerError&)>;

    // Whether calls go out. There is no game server to connect to yet.
    static bool IsHealthy() { return false; }

    // Asks the server. One of the callbacks comes later, on the main thread. Without a connection the call is
    // dropped and neither comes, unless it may be queued: never wait for one without another way out.
    template <class Request, class Answer>
    static void ServerCall(const Rivoze::Server::Routes::Route<Request, Answer>& /*route*/,
                           const std::type_identity_t<Request>& /*request*/,
                           const std::type_identity_t<OnSuccess<Answer>>& /*onSuccess*/ = {},
                           const OnError& /*onError*/ = {}, bool /*queued*/ = false) {
        Drop();
    }

private:
    static void Drop();
};

}  // namespace Game
