#pragma once

#include <string>

#include "engine/async/Task.h"
#include "engine/data/Json.h"

namespace Engine {
class Commands;
}

namespace Game {

// Asks the game server anything, for developers.
struct ServerRequests {
    // Routes and messages as they are written: "match3.start", {"bet":2}. What changes the player without the
    // game's doing is heard by the game as well.
    static Engine::Task<Engine::Json> Ask(std::string route, std::string request);
    // What such a request may say, with nothing said.
    static std::string Template(const std::string& route);

    static void AddTo(Engine::Commands& commands);
};

}  // namespace Game
