#pragma once

#include "engine/draw/ParticleSystem.h"

namespace Engine {

// Starts an effect a while after its object was created. Promised to other programs.
class DelayedParticleSystemStart : public Component {
public:
    static auto Fields() {
        return Members<&DelayedParticleSystemStart::delaySeconds,
                       &DelayedParticleSystemStart::systemToActivate>();
    }

    float delaySeconds = 1;
    Handle<ParticleSystem> systemToActivate;

    void WhenCreated() override {
        After(delaySeconds, [this] {
            if (systemToActivate) systemToActivate->Play();
        });
    }
};

}  // namespace Engine
