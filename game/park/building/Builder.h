#pragma once

#include "engine/async/Task.h"

namespace Game {

// What a press on an attraction's price does in the build menu.
class Builder {
public:
    // Builds the next stage or repairs. Who lacks the coins is told where there are more.
    static void Build(int item);

    // From now on it tells what the server hasn't built.
    static void Listen();

private:
    static Engine::Task<> TellRefused();
    static void TellMissing(int coins, bool isRepair);
};

}  // namespace Game
