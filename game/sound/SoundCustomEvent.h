#pragma once

#include <string>

#include "engine/data/Members.h"
#include "engine/scene/Component.h"

namespace Game {

// Plays a sound a while after its object appears, and stops it when the object goes: a scene's music, a
// dialog's fanfare.
class SoundCustomEvent : public Engine::Component {
public:
    static auto Fields() {
        return Engine::Members<&SoundCustomEvent::eventRef, &SoundCustomEvent::delayToTriggerSfx>();
    }

    std::string eventRef;
    float delayToTriggerSfx = 1;

    void TriggerSfx();

    void WhenEnabled() override;
    void WhenDisabled() override;
};

}  // namespace Game
