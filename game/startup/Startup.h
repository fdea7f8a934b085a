#pragma once

namespace Engine {
class Commands;
class Runtime;
}  // namespace Engine

namespace Game {

// Puts the game on a fresh runtime: what its data may name, and what stays while scenes come and go. The
// first scene can be loaded then.
void Prepare(Engine::Runtime& runtime);

// What the game's rooms can do for developers.
void AddCommands(Engine::Commands& commands);

}  // namespace Game
