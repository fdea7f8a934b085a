/*
 * Names the match routes: Start and Finish send a request, BuyMoreMoves doesn't. Start gets Empty
 * back, so its answer holds nothing to pass on to Finish.
 */
#pragma once

#include "protocol/ServerRoute.h"

namespace protos {
class Match3BuyMovesResponse;
class Match3FinishRequest;
class Match3FinishResponse;
class Match3StartRequest;
}  // namespace protos

namespace Rivoze::Server::Routes {

struct Match3Routes {
    static constexpr Route<protos::Match3StartRequest, Empty> Start{"match3.start"};
    static constexpr Route<protos::Match3FinishRequest, protos::Match3FinishResponse> Finish{"match3.finish"};
    static constexpr Route<Empty, protos::Match3BuyMovesResponse> BuyMoreMoves{"match3.buyMoreMoves"};
};

}  // namespace Rivoze::Server::Routes
