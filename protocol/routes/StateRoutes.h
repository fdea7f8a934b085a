/*
 * Binds each path string to the message types of its request and its reply at compile time, so a
 * caller and a handler that use the same constant agree on both. Paths that begin with
 * "stateCheats." set values directly.
 */
#pragma once

#include "protocol/ServerRoute.h"

namespace protos {
// Declarations are enough for template arguments; code that builds or reads a message needs its
// full definition.
class GetParkStateRequest;
class ParkState;
class SingleInt32;
class State;
class UpdateBinsRequest;
class UpgradeSectionRequest;
class UpgradeSectionResponse;
}  // namespace protos

namespace Rivoze::Server::Routes {

struct StateRoutes {
    static constexpr Route<Empty, protos::State> Get{"state.get"};
    static constexpr Route<protos::GetParkStateRequest, protos::ParkState> GetParkState{"state.getParkState"};
    static constexpr Route<protos::UpgradeSectionRequest, protos::UpgradeSectionResponse> UpgradeSectionItem{
        "state.upgradeSectionItem"};

    static constexpr Route<protos::SingleInt32, protos::State> SetMatchLevel{"stateCheats.setMatchLevel"};
    static constexpr Route<protos::ParkState, protos::State> SetParkState{"stateCheats.setParkState"};
    static constexpr Route<protos::SingleInt32, Empty> SetStars{"stateCheats.setStars"};
    static constexpr Route<protos::UpdateBinsRequest, Empty> SetBins{"stateCheats.setBins"};
};

}  // namespace Rivoze::Server::Routes
