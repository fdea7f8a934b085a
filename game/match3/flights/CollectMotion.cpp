/*
 * Gives a flying object an up-and-down wave, with a separate length, strength and frequency for
 * each phase. ArcMotion adds what Advance returns to the height of its path every frame it moves.
 * Advance doesn't change the phase: Init and BeginPhase do, and each change starts the wave anew.
 */
#include "game/match3/flights/CollectMotion.h"

#include <cmath>
#include <numbers>

#include "engine/core/EnumNames.h"

namespace Rivoze::Source::Match3 {

void CollectMotion::Init(float newFirstMotionDuration, float newSecondMotionDuration) {
    firstMotionDuration = newFirstMotionDuration;
    secondMotionDuration = newSecondMotionDuration;
    ChangePhase(CollectMotionPhase::FirstMotion);
}

void CollectMotion::ChangePhase(CollectMotionPhase newPhase) {
    phase = newPhase;
    timeInPhase = 0;
}

void CollectMotion::BeginPhase(const std::string& newPhase) {
    // A name that matches no phase leaves the current one running.
    if (const auto named = Engine::ValueNamed<CollectMotionPhase>(newPhase)) ChangePhase(*named);
}

CollectMotion::Wave CollectMotion::CurrentWave() const {
    switch (phase) {
        case CollectMotionPhase::FirstMotion:
            return {firstMotionDuration, waveAmplifierFirst, waveIntensityFirst};
        case CollectMotionPhase::WaitMiddle: return {delayMiddle, waveAmplifierMiddle, waveIntensityMiddle};
        case CollectMotionPhase::SecondMotion:
            return {secondMotionDuration, waveAmplifierSecond, waveIntensitySecond};
        default: return {};
    }
}

float CollectMotion::Advance(float seconds) {
    const Wave wave = CurrentWave();
    // Phases without a wave or a length give no offset, which also avoids dividing by zero.
    if (wave.duration <= 0) return 0;
    const float share = timeInPhase / wave.duration;
    timeInPhase += seconds;
    // The amplifier is squared, so 0.5 lifts by at most 0.25 and its sign has no effect. An
    // intensity of 2 makes one full wave per duration.
    return std::sin(std::numbers::pi_v<float> * wave.intensity * share) * wave.amplifier * wave.amplifier;
}

}  // namespace Rivoze::Source::Match3
