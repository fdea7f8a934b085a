#pragma once

#include "engine/core/Clock.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

// Turns for ever, clockwise: the rays behind a prize.
class Turning : public Component {
public:
    static auto Fields() { return Members<&Turning::secondsPerTurn>(); }

    float secondsPerTurn = 24;

    void EveryFrame() override {
        const float degrees = -360 * Clock::Current().DeltaSeconds() / secondsPerTurn;
        Object().SetLocalRotation(Object().LocalRotation() * Quaternion::FromEuler({0, 0, degrees}));
    }
};

}  // namespace Engine
