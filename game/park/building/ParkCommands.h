#pragma once

namespace Engine {
class Drive;
}

namespace Game {

// What the drive tool can do in the park.
void AddParkCommands(Engine::Drive& drive);

}  // namespace Game
