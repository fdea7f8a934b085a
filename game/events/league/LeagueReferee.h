#pragma once

#include "engine/async/Task.h"
#include "engine/core/Result.h"

namespace protos {
class LeagueDivisionLeaderboard;
class PlayerLeagueData;
}  // namespace protos

namespace Game {

// Says how the player stands in their league: the game server, or a league that is made up on this device.
class LeagueReferee {
public:
    static LeagueReferee& Instance();

    virtual Engine::Task<Engine::Result<protos::PlayerLeagueData>> FindLeague() = 0;
    virtual Engine::Task<Engine::Result<protos::LeagueDivisionLeaderboard>> FindRanking() = 0;
    // The player has seen how their league has ended. `LeaguesManager` has booked it by the time this ends,
    // and does so even if nobody waits any more.
    virtual Engine::Task<> SeeResult() = 0;

protected:
    ~LeagueReferee() = default;
};

}  // namespace Game
