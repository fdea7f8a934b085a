#pragma once

#include "engine/core/Service.h"

namespace Engine {

enum class Haptic { LightImpact, MediumImpact, HeavyImpact, Success, Warning, Failure };

// The phone's short shakes. A machine without such a motor only notes in the journal what was asked for.
class Haptics : public Service<Haptics> {
public:
    bool isOn = true;

    // `Failure` stands for no shake at all.
    void Play(Haptic kind) const;
};

}  // namespace Engine
