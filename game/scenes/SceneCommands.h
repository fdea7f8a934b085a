#pragma once

namespace Engine {
class Drive;
}

namespace Game {

// Lets the drive tool tell which dialogs are open.
void AddSceneCommands(Engine::Drive& drive);

}  // namespace Game
