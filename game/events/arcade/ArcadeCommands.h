#pragma once

namespace Engine {
class Commands;
}

namespace Game {

// Lets developers play the arcade's machine.
void AddArcadeCommands(Engine::Commands& commands);

}  // namespace Game
