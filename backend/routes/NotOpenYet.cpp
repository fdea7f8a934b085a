#include "backend/game/Feature.h"
#include "protocol/end_of_content.pb.h"
#include "protocol/leaderboard.pb.h"
#include "protocol/league.pb.h"
#include "protocol/routes/EndOfContentRoutes.h"
#include "protocol/routes/LeaderboardRoutes.h"
#include "protocol/routes/LeagueRoutes.h"

namespace Backend::Routes {
namespace {

using namespace Rivoze::Server::Routes;

// The game takes an empty message for "nothing is on".
template <class Request, class Response>
GameRoute Nothing(const Route<Request, Response>& route) {
    return {route, [](Turn&) { return Response(); }};
}

void TellAtStart(Turn&, protos::StartupResponse& response) {
    response.mutable_player_data()->mutable_league();
}

// An empty one means that the player is in no league.
void TellAfterLevel(Turn&, protos::Match3FinishResponse& response) { response.mutable_league_data(); }

}  // namespace

// Parts of the game that are closed to everybody so far. The game asks for some of them all the same. Each
// moves to a file of its own when it opens.
Feature NotOpenYet() {
    return {.routes = {Nothing(EndOfContentRoutes::CollectReward), Nothing(LeaderboardRoutes::Get),
                       Nothing(LeagueRoutes::Get), Nothing(LeagueRoutes::GetDivisionLeaderboard)},
            .tellAtStart = TellAtStart,
            .tellAfterLevel = TellAfterLevel};
}

}  // namespace Backend::Routes
