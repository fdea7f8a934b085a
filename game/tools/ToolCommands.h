#pragma once

namespace Engine {
class Commands;
}

namespace Game {

// Lets the drive tool play what a test farm asks for.
void AddToolCommands(Engine::Commands& commands);

}  // namespace Game
