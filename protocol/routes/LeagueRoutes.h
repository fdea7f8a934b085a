/*
 * Names the league routes; the two cheats are answered with Empty.
 */
#pragma once

#include "protocol/ServerRoute.h"

namespace protos {
class LeagueAckFinishResponse;
class LeagueDivisionLeaderboard;
class PlayerLeagueData;
class SingleInt64;
}  // namespace protos

namespace Rivoze::Server::Routes {

struct LeagueRoutes {
    static constexpr Route<Empty, protos::PlayerLeagueData> Get{"league.get"};
    static constexpr Route<Empty, protos::LeagueDivisionLeaderboard> GetDivisionLeaderboard{
        "league.getDivisionLeaderboard"};
    // Sends Empty, as the two routes above do, so the message can't say which result is meant.
    static constexpr ClaimRoute<Empty, protos::LeagueAckFinishResponse> AckResult{"league.ackResult"};

    static constexpr Route<Empty, Empty> Cycle{"leagueCheats.cycle"};
    static constexpr Route<protos::SingleInt64, Empty> SetScore{"leagueCheats.setScore"};
};

}  // namespace Rivoze::Server::Routes
