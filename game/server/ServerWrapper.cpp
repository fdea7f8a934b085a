#include "game/server/ServerWrapper.h"

#include "engine/core/Journal.h"

namespace Game {

void ServerWrapper::Drop() {
    Engine::LogError("Connection error, not making server call");
    Engine::Breadcrumb("ServerCall: Connection error, not making server call");
}

}  // namespace Game
