#pragma once

namespace Engine {
class Drive;
}

namespace Game {

// Lets the drive tool play the arcade's machine.
void AddArcadeCommands(Engine::Drive& drive);

}  // namespace Game
