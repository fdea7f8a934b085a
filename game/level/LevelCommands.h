#pragma once

#include <string>

namespace Engine {
class Drive;
class Runtime;
}  // namespace Engine

namespace Rivoze::Source::Match3 {

// Lets the drive tool play levels, and tell what stands on the board.
void AddLevelCommands(Engine::Drive& drive);

// Begins a level given by its number or by a file, in a fresh scene, without gifts and fee. Throws
// std::runtime_error when there is no such level or its file has a fault.
void BeginLevel(Engine::Runtime& game, const std::string& nameOrFile, bool withLesson = false);

}  // namespace Rivoze::Source::Match3
