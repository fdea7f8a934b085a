#pragma once

namespace Engine {
class Drive;
class Runtime;
}  // namespace Engine

namespace Game {

// Puts the game on a fresh runtime: what its data may name, and what stays while scenes come and go. The
// first scene can be loaded then.
void Prepare(Engine::Runtime& runtime);

// The commands that the game's rooms bring to the drive tool.
void AddCommands(Engine::Drive& drive);

}  // namespace Game
