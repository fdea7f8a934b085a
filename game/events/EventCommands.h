#pragma once

namespace Engine {
class Commands;
}

namespace Game {

// Lets developers keep live events out of a game.
void AddEventCommands(Engine::Commands& commands);

}  // namespace Game
