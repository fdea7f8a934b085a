#include "backend/game/Feature.h"
#include "protocol/Timestamps.h"
#include "protocol/routes/AccountRoutes.h"
#include "protocol/routes/StartupRoutes.h"

namespace Backend::Routes {
namespace {

using Rivoze::Server::Routes::AccountRoutes;
using Rivoze::Server::Routes::StartupRoutes;

void TellAtStart(Turn& turn, protos::StartupResponse& response) {
    *response.mutable_server_time_utc() = Protocol::ToTimestamp(turn.now);
    *response.mutable_first_met_utc() = Protocol::ToTimestamp(turn.player.createdAt);
}

// Everything that the game has to know. It would connect without end if it were refused.
protos::StartupResponse Start(Turn& turn, const protos::StartupRequest& request) {
    turn.world.visits.CatchUp(turn.player, turn.now);
    const std::string lastDevice = std::exchange(turn.player.device, turn.guest.device);
    if (!lastDevice.empty() && lastDevice != turn.guest.device) turn.player.returned = turn.guest.device;
    turn.player.LiveIn(request.user_geolocation().country());
    turn.guest.hasStarted = true;
    turn.guest.isInPark = false;
    turn.Note(Deed::GameBegins);
    protos::StartupResponse response = DescribeAtStart(turn);
    response.set_has_played_elsewhere(turn.player.returned == turn.guest.device);
    // Until here it tells how long they were away.
    turn.player.seenAt = turn.now;
    return response;
}

void Hear(Turn& turn, Deed deed, int /*count*/) {
    if (deed == Deed::GameBegun) turn.player.returned.clear();
}

void Delete(Turn& turn) {
    turn.Note(Deed::AccountDeleted);
    turn.world.players.Remove({turn.player.tenant, turn.player.id});
    turn.player = {};
}

}  // namespace

// How a game begins, and how a player ends.
Feature Session() {
    return {.routes = {{StartupRoutes::Start, Start}, {AccountRoutes::Delete, Delete}},
            .tellAtStart = TellAtStart,
            .hear = Hear};
}

}  // namespace Backend::Routes
