/*
 * Times an effect of particles and hands it back to its pool. Enabling it measures its systems,
 * restarts its clock and plays it; each frame then adds up time until the measured span and the
 * extra delay are over.
 */
#include "game/match3/pools/PooledParticle.h"

#include "engine/core/Clock.h"

namespace Rivoze::Source::Match3 {

void PooledParticle::WhenEnabled() {
    if (systems.empty()) systems = Object().GetAllInChildren<Engine::ParticleSystem>(true);
    // Clears what the last use left, so a delay must be set after the effect is enabled.
    timerDelay = timeElapsed = 0;
    float duration = 0, startDelay = 0, life = 0;
    for (const Engine::ParticleSystem* system : systems) {
        duration = std::max(duration, system->MainDuration());
        startDelay = std::max(startDelay, system->StartDelay());
        life = std::max(life, system->LongestLife());
    }
    // The longest of each may come from different systems: 1 + 0 + 2 and 0.5 + 1 + 0.5 seconds
    // give 1 + 1 + 2 = 4, though the slower one ends after 3.
    timeBeforeReturn = duration + startDelay + life;
    Play();
}

void PooledParticle::EveryFrame() {
    if (!returnOnComplete || timerDelay == noReturn) return;
    timeElapsed += Engine::Clock::Current().DeltaSeconds();
    if (timeElapsed >= timeBeforeReturn + timerDelay) ReturnObject();
}

void PooledParticle::Play() {
    for (Engine::ParticleSystem* system : systems) system->Play();
}

void PooledParticle::Stop() {
    for (Engine::ParticleSystem* system : systems) system->Stop();
}

void PooledParticle::ReturnObject() {
    if (pool) pool->ReturnObject(*this);
}

}  // namespace Rivoze::Source::Match3
