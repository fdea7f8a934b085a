#pragma once

namespace Engine {
class Commands;
}

namespace Game {

// Lets developers send somebody into the player's park.
void AddVisitCommands(Engine::Commands& commands);

}  // namespace Game
