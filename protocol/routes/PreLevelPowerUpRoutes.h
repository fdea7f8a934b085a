#pragma once

#include "protocol/ServerRoute.h"

namespace protos {
class BuyPreLevelPowerUpRequest;
class BuyPreLevelPowerUpResponse;
class PreLevelPowerUps;
}  // namespace protos

namespace Rivoze::Server::Routes {

struct PreLevelPowerUpRoutes {
    static constexpr Route<Empty, protos::PreLevelPowerUps> Get{"preLevelPowerUp.get"};
    static constexpr Route<protos::BuyPreLevelPowerUpRequest, protos::BuyPreLevelPowerUpResponse> Buy{
        "preLevelPowerUp.buy"};

    // Also how the game tells of power-ups that it has used or given by itself.
    static constexpr Route<protos::PreLevelPowerUps, protos::PreLevelPowerUps> Set{
        "preLevelPowerUpCheats.set"};
};

}  // namespace Rivoze::Server::Routes
