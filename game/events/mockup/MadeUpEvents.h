#pragma once

#include "protocol/startup.pb.h"

namespace Game {

// All live events at once, as a game server would tell of them, for whoever tries them without one. They end
// within ten minutes, but for the league and the tasks, which go by their own time.
protos::StartupResponse MadeUpEvents();

}  // namespace Game
