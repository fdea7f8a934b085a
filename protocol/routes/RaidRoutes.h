/*
 * Names the raid route, which sends Empty, whereas AttackRoutes::Attack sends a request.
 */
#pragma once

#include "protocol/ServerRoute.h"

namespace protos {
class RaidResponse;
}

namespace Rivoze::Server::Routes {

struct RaidRoutes {
    static constexpr Route<Empty, protos::RaidResponse> Raid{"raid.raid"};
};

}  // namespace Rivoze::Server::Routes
