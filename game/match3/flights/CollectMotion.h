#pragma once

#include <string>

#include "engine/scene/SceneObject.h"

namespace Rivoze::Source::Match3 {

enum class CollectMotionPhase { Disabled, FirstMotion, WaitMiddle, SecondMotion };

// Lets a flight bob up and down on its way: `ArcMotion` adds what it says to the height.
// Promised to other programs.
class CollectMotion : public Engine::Component {
public:
    static auto Fields() {
        using Self = CollectMotion;
        return Engine::Members<&Self::delayMiddle, &Self::waveAmplifierFirst, &Self::waveIntensityFirst,
                               &Self::waveAmplifierMiddle, &Self::waveIntensityMiddle,
                               &Self::waveAmplifierSecond, &Self::waveIntensitySecond>();
    }
    static auto Operations() { return Engine::Members<&CollectMotion::BeginPhase>(); }

    void Init(float newFirstMotionDuration, float newSecondMotionDuration);
    void ChangePhase(CollectMotionPhase newPhase);
    // The same by name, for the events of a flight's clip.
    void BeginPhase(const std::string& newPhase);

    // How much higher it is in this frame.
    float Advance(float seconds);

    void WhenEnabled() override { Init(0, 0), ChangePhase(CollectMotionPhase::Disabled); }

private:
    struct Wave {
        float duration = 0, amplifier = 0, intensity = 0;
    };
    Wave CurrentWave() const;

    float delayMiddle = 0.2f;
    float waveAmplifierFirst = 0, waveIntensityFirst = 0;
    float waveAmplifierMiddle = 0, waveIntensityMiddle = 0;
    float waveAmplifierSecond = 1, waveIntensitySecond = 1;

    CollectMotionPhase phase = CollectMotionPhase::Disabled;
    float firstMotionDuration = 0, secondMotionDuration = 0, timeInPhase = 0;
};

}  // namespace Rivoze::Source::Match3
