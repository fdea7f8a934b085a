#include "game/server/ServerWrapper.h"

#include "engine/core/Journal.h"

namespace Game {

void ServerWrapper::Drop(const Rivoze::Server::Routes::ServerRoute& route) {
    Engine::LogError("Connection error, not making server call");
    Engine::Breadcrumb("ServerCall: Connection error, not making server call");
    static_cast<void>(route);
}

}  // namespace Game
