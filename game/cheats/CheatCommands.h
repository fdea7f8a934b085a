#pragma once

namespace Engine {
class Commands;
}

namespace Game {

// What only developers can do with the game: "cheats" shows all of it on a page.
void AddCheatCommands(Engine::Commands& commands);

}  // namespace Game
