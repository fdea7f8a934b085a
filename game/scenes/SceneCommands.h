#pragma once

namespace Engine {
class Commands;
}

namespace Game {

// Lets developers open dialogs, and tells which are.
void AddSceneCommands(Engine::Commands& commands);

}  // namespace Game
