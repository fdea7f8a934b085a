#pragma once

#include <string>

#include "engine/async/Task.h"

namespace Engine {
class Commands;
}

namespace Rivoze::Source::Match3 {

// Lets developers play levels, and tells what stands on the board.
void AddLevelCommands(Engine::Commands& commands);

// Begins a level given by its number or by a file, in a fresh scene, without gifts and fee. An error when
// there is no such level or its file has a fault.
Engine::Task<> BeginLevel(std::string nameOrFile, bool withLesson = false);

}  // namespace Rivoze::Source::Match3
