#pragma once

#include "engine/async/Task.h"

namespace protos {
class Bins;
class StartupResponse;
}  // namespace protos

namespace Game {

// Levels that were played without servers, and what they brought into the bins.
class LevelHandOver {
public:
    // The server tells a raid or reel again that it believes unheard. After levels were handed over it does
    // so under another name, so that both would pay.
    static void LeaveOwed(const protos::Bins& known);
    // The player's next level, once more at the server.
    static Engine::Task<Engine::Result<>> Win();
    // Once all levels are won there.
    static Engine::Task<> TellBins(protos::StartupResponse response);
};

}  // namespace Game
