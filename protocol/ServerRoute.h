#pragma once

#include <string>
#include <string_view>

namespace google::protobuf {
class Empty;
}

namespace Rivoze::Server::Routes {

using google::protobuf::Empty;

// A request that the game server answers. Those of the modules that end in "Cheats" set a player's state
// directly.
class ServerRoute {
public:
    explicit constexpr ServerRoute(std::string_view name) : name(name) {}

    // Its module and its name there: "match3.finish"
    constexpr std::string_view GetMetagameRoute() const { return name; }
    // Under which it is sent: "metagame.match3.finish"
    std::string WireName() const { return "metagame." + std::string(name); }

private:
    std::string_view name;
};

// The same with the messages that go and come back. Whatever sends or answers a request takes the route by
// this type, so that only the right messages compile.
template <class Request, class Response>
struct Route : ServerRoute {
    using ServerRoute::ServerRoute;
};

// One by which the player claims something that the server gives, and adds to its own balances. No other may
// give anything, and a game claims it in a way in which nothing is lost or doubled, whatever breaks
// meanwhile.
template <class Request, class Response>
struct ClaimRoute : Route<Request, Response> {
    using Route<Request, Response>::Route;
};

}  // namespace Rivoze::Server::Routes
