#pragma once

namespace Engine {
class Drive;
}

namespace Game {

// Lets the drive tool send somebody into the player's park.
void AddVisitCommands(Engine::Drive& drive);

}  // namespace Game
