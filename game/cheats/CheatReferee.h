#pragma once

#include <vector>

#include "engine/async/Task.h"
#include "engine/core/Result.h"
#include "rules/Parks.h"

namespace Game {

// Puts players where developers want them, on this device or on the game server, which knows these requests
// only if it was started for developers. The game knows of the change when this ends.
class CheatReferee {
public:
    static CheatReferee& Instance();

    using Outcome = Engine::Task<Engine::Result<>>;
    virtual Outcome SetMatchLevel(int level) = 0;
    // Where the player builds, and what stands there: as many as the section has attractions.
    virtual Outcome SetPark(Rules::ParkPlace place, std::vector<Rules::Building> buildings) = 0;
    virtual Outcome SetArcadeTokens(int tokens) = 0;
    virtual Outcome MakeFreeTicketsReady() = 0;
    // The day in a row on which the player fetches them next.
    virtual Outcome SetFreeTicketsDay(int day) = 0;

protected:
    ~CheatReferee() = default;
};

}  // namespace Game
