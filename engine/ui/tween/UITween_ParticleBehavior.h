#pragma once

#include "engine/scene/SceneObject.h"

namespace Dired::VFX::UITWeen {

class UITween_CurrenciesToTarget;

// One picture on its way from an emitter to its target. It keeps two clocks: that of its life, and that of
// its travel, which begins later and ends with the life. The emitter moves it.
class UITween_ParticleBehavior : public Engine::Component {
public:
    void StartParticle(float lifetime, Engine::Vec2 startSize, UITween_CurrenciesToTarget& emitter);
    // The travel begins.
    void StartAltTime();

    float GetTimer() const { return timer; }
    float GetLifeTime() const { return lifetime; }
    float GetAltLifeTime() const { return altLifetime; }
    // From 0 to 1, or a little beyond at the end.
    float GetNormalTimer() const { return lifetime > 0 ? timer / lifetime : 1; }
    float GetNormalAltTimer() const { return altLifetime > 0 ? altTimer / altLifetime : 0; }
    Engine::Vec3 GetOrigin() const { return origin; }
    // Its own share between the two curves of each choice.
    float RandomValue() const;

    bool hasHit = false;

private:
    Engine::Routine Live();
    Engine::Routine Travel();

    float lifetime = 0, timer = 0, altLifetime = 0, altTimer = 0;
    Engine::Vec3 origin;
    Engine::Handle<UITween_CurrenciesToTarget> emitter;
};

}  // namespace Dired::VFX::UITWeen
