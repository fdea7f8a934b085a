/*
 * Binds the treasure hunt's paths to their request and reply types at compile time. Claim is
 * declared as a ClaimRoute, unlike its two neighbours, which are plain Routes.
 */
#pragma once

#include "protocol/ServerRoute.h"

namespace protos {
class SingleInt64;
class TreasureHunt;
class TreasureHuntCollectResponse;
}  // namespace protos

namespace Rivoze::Server::Routes {

struct TreasureHuntRoutes {
    static constexpr Route<Empty, protos::TreasureHunt> Get{"treasureHunt.get"};
    static constexpr ClaimRoute<Empty, protos::TreasureHuntCollectResponse> Claim{"treasureHunt.claim"};

    static constexpr Route<protos::SingleInt64, Empty> EndEventInSeconds{
        "treasureHuntCheats.endEventInSeconds"};
};

}  // namespace Rivoze::Server::Routes
