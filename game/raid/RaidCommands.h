#pragma once

namespace Engine {
class Drive;
}

namespace Game {

// Lets the drive tool begin raids.
void AddRaidCommands(Engine::Drive& drive);

}  // namespace Game
