#pragma once

namespace Engine {
class Commands;
}

namespace Game {

// Lets developers begin raids.
void AddRaidCommands(Engine::Commands& commands);

}  // namespace Game
