#include "backend/game/Feature.h"
#include "protocol/end_of_content.pb.h"
#include "protocol/leaderboard.pb.h"
#include "protocol/routes/EndOfContentRoutes.h"
#include "protocol/routes/LeaderboardRoutes.h"

namespace Backend::Routes {
namespace {

using namespace Rivoze::Server::Routes;

// The game takes an empty message for "nothing is on".
template <class Request, class Response>
GameRoute Nothing(const Route<Request, Response>& route) {
    return {route, [](Turn&) { return Response(); }};
}

}  // namespace

// Parts of the game that are closed to everybody so far. The game asks for some of them all the same. Each
// moves to a file of its own when it opens.
Feature NotOpenYet() {
    return {.routes = {Nothing(EndOfContentRoutes::CollectReward), Nothing(LeaderboardRoutes::Get)}};
}

}  // namespace Backend::Routes
