#pragma once

namespace Engine {
class Drive;
}

namespace Game {

// Lets the drive tool play what a test farm asks for.
void AddToolCommands(Engine::Drive& drive);

}  // namespace Game
