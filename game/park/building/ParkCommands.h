#pragma once

namespace Engine {
class Commands;
}

namespace Game {

// What developers can do in the park.
void AddParkCommands(Engine::Commands& commands);

}  // namespace Game
