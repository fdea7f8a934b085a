/*
 * Names the route that fetches a Leaderboard; the request is a SingleString.
 */
#pragma once

#include "protocol/ServerRoute.h"

namespace protos {
class Leaderboard;
class SingleString;
}  // namespace protos

namespace Rivoze::Server::Routes {

struct LeaderboardRoutes {
    static constexpr Route<protos::SingleString, protos::Leaderboard> Get{"leaderboard.get"};
};

}  // namespace Rivoze::Server::Routes
