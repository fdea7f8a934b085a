#pragma once

#include "engine/core/Name.h"
#include "engine/physics/PhysicsSpace.h"
#include "game/events/arcade/ArcadeBoard.h"

namespace Game {

// A piece on the arcade's table.
class CoinController : public Engine::SolidDisc {
public:
    static auto Fields() {
        return SolidDisc::Fields() + Engine::Members<&CoinController::coinType, &CoinController::icon,
                                                     &CoinController::turnsAsItDrops>();
    }

    CoinType coinType = CoinType::GoldenCoin;
    Engine::Name icon;  // among prizes
    bool turnsAsItDrops = true;
    int amount = 1;  // what it pays

    PlacedCoin Serialize() const {
        const Engine::Vec3 at = Place();
        const Engine::Quaternion turn = Turn();
        return {at.x, at.y, at.z, turn.w, turn.x, turn.y, turn.z, coinType, amount};
    }
};

}  // namespace Game
