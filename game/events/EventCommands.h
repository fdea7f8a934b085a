#pragma once

namespace Engine {
class Drive;
}

namespace Game {

// Lets the drive tool keep live events out of a game.
void AddEventCommands(Engine::Drive& drive);

}  // namespace Game
