#pragma once

#include "engine/async/Task.h"

namespace Game {

// Before anything is noted of the player, where the law wants them to be asked. Ends once they have accepted.
Engine::Task<> AskForConsent();

}  // namespace Game
