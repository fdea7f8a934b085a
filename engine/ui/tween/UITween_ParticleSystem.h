#pragma once

#include "engine/core/Clock.h"
#include "engine/core/Curve.h"
#include "engine/scene/SceneObject.h"

namespace Dired::VFX::UITWeen {

// Leads objects that others give it to a target, as far as its clock says. It runs once, from its first
// frame.
class UITween_ParticleSystem : public Engine::Component {
public:
    static auto Fields() {
        using Self = UITween_ParticleSystem;
        return Engine::Members<&Self::duration, &Self::moveCurve, &Self::moveXOffset, &Self::moveYOffset,
                               &Self::target>();
    }

    float duration = 1;
    // By the clock's seconds.
    Engine::MinMaxCurve moveCurve, moveXOffset, moveYOffset;
    Engine::Handle<Engine::SceneObject> target;

    void MoveToTarget(Engine::SceneObject& particle, Engine::Vec3 origin) const {
        const Engine::Vec3 aside{moveXOffset.At(currentTime), moveYOffset.At(currentTime)};
        particle.SetPosition(Mix(origin, target->Position(), moveCurve.At(currentTime)) + aside);
    }

    void FirstFrame() override { Start(RunClock()); }

private:
    Engine::Routine RunClock() {
        while (currentTime < duration) {
            currentTime += Engine::Clock::Current().DeltaSeconds();
            co_await Engine::EndOfFrame();
        }
    }

    float currentTime = 0;
};

}  // namespace Dired::VFX::UITWeen
