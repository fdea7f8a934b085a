#pragma once

#include "engine/async/Task.h"

namespace protos {
class StartupResponse;
}  // namespace protos

namespace Game {

// Levels that were played without servers, and what they brought into the bins.
class LevelHandOver {
public:
    // With the first word of servers that are back, before any level is won there once more.
    static void Begin(const protos::StartupResponse& response, bool knowsNothing);
    // The player's next level, once more at the server.
    static Engine::Task<Engine::Result<>> Win();
    // Once all levels are won there.
    static Engine::Task<> TellBins(protos::StartupResponse response);
};

}  // namespace Game
