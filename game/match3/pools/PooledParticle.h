#pragma once

#include "engine/draw/ParticleSystem.h"
#include "engine/scene/Pool.h"

namespace Rivoze::Source::Match3 {

// An effect of particles that goes back to its pool when the last of them has faded.
class PooledParticle : public Engine::PooledGeneric<PooledParticle> {
public:
    static auto Fields() { return Engine::Members<&PooledParticle::returnOnComplete>(); }

    void Play();
    void Stop();
    // Both hold until the effect is taken from its pool the next time.
    void SetDelayBeforeReturn(float delay) { timerDelay = delay; }
    void DisableDelayBeforeReturn() { timerDelay = noReturn; }
    void ReturnObject();

    void WhenEnabled() override;
    void EveryFrame() override;

private:
    static constexpr float noReturn = -1;

    bool returnOnComplete = true;
    std::vector<Engine::ParticleSystem*> systems;
    float timerDelay = 0;
    float timeElapsed = 0;
    float timeBeforeReturn = 2;
};

}  // namespace Rivoze::Source::Match3
