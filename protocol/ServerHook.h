#pragma once

#include <string_view>

namespace google::protobuf {
class Empty;
}

namespace Rivoze::Server::Routes {

using google::protobuf::Empty;

// A name under which the game server pushes messages to players who listen.
class ServerHook {
public:
    explicit constexpr ServerHook(std::string_view name) : name(name) {}

    // "hooks.raid.notify"
    constexpr std::string_view GetMetagameRoute() const { return name; }

private:
    std::string_view name;
};

// The same with the message that comes.
template <class Push>
struct Hook : ServerHook {
    using ServerHook::ServerHook;
};

}  // namespace Rivoze::Server::Routes
