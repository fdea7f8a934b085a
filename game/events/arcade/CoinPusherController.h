#pragma once

#include <vector>

#include "engine/physics/PhysicsSpace.h"
#include "game/events/arcade/CoinController.h"

namespace Game {

// Slides to and fro on the arcade's table, and shoves the pieces towards its front edge.
class CoinPusherController : public Engine::SolidBox {
public:
    static auto Fields() {
        using Self = CoinPusherController;
        return SolidBox::Fields() +
               Engine::Members<&Self::pushPosition, &Self::pullPosition, &Self::speed, &Self::strokeSounds>();
    }

    // As far out as the pieces leave room, and on its way back: from anywhere else it would win something for
    // the player who has just come in.
    void BeginBehind(const std::vector<CoinController*>& coins);

    void WhenEnabled() override;

private:
    void CheckPulling();

    // Where its strokes end, along z: in front and at the back.
    float pushPosition = 0, pullPosition = 0;
    float speed = 0;
    std::vector<std::string> strokeSounds;  // at each pace
    bool pushing = false;
};

}  // namespace Game
