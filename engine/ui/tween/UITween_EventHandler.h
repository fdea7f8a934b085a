#pragma once

#include "engine/scene/DataEvent.h"

namespace Dired::VFX::UITWeen {

// Tells others how its object comes and goes. Promised to other programs.
class UITween_EventHandler : public Engine::Component {
public:
    static auto Fields() {
        using Self = UITween_EventHandler;
        return Engine::Members<&Self::onStart, &Self::onAwake, &Self::onEnable, &Self::onDisable>();
    }

    Engine::DataEvent onStart, onAwake, onEnable, onDisable;

    void WhenCreated() override { onAwake(); }
    void WhenEnabled() override { onEnable(); }
    void FirstFrame() override { onStart(); }
    void WhenDisabled() override { onDisable(); }
};

}  // namespace Dired::VFX::UITWeen
