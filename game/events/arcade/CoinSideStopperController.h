#pragma once

#include "engine/physics/PhysicsSpace.h"

namespace Game {

// Two gates at the table's sides. While they are up, nothing is lost there.
class CoinSideStopperController : public Engine::Component {
public:
    static auto Fields() {
        using Self = CoinSideStopperController;
        return Engine::Members<&Self::space, &Self::left, &Self::right, &Self::raisedAt, &Self::loweredAt,
                               &Self::speed>();
    }

    // At once.
    void ResetStopper(bool raised);
    // Begins to raise or lower them, unless they are on their way already.
    void ToggleSideStopper(bool raised);

    // They have arrived.
    Engine::Event<bool> moved;

    void WhenEnabled() override;

private:
    void MoveStopper(float seconds);
    void SetSolid(bool isSolid);

    Engine::Handle<Engine::PhysicsSpace> space;
    Engine::Handle<Engine::SolidBox> left, right;
    float raisedAt = 0, loweredAt = 0;  // from the table's middle
    float speed = 1;
    bool isRaised = false, isMoving = false;
    float at = 0;
};

}  // namespace Game
