#pragma once

#include "engine/async/Task.h"

namespace Engine {
class Commands;
}

namespace Game {

// Lets developers put the player anywhere: what they own, how far they are, and what they have built.
void AddPlayerCommands(Engine::Commands& commands);

// A server may still be on its way, and would have the last word.
Engine::Task<> UntilPlayerIsKnown();

}  // namespace Game
