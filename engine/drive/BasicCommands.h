#pragma once

namespace Engine {

class Commands;

// What any game on this engine can be told: time, scenes, stored values, fingers and keys.
void AddBasicCommands(Commands& commands);

}  // namespace Engine
