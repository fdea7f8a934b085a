#include "engine/ui/tween/UITween_ParticleBehavior.h"

#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/ui/tween/UITween_CurrenciesToTarget.h"

namespace Dired::VFX::UITWeen {

using Engine::Clock;
using Engine::Routine;

void UITween_ParticleBehavior::StartParticle(float newLifetime, Engine::Vec2 startSize,
                                             UITween_CurrenciesToTarget& newEmitter) {
    lifetime = newLifetime;
    origin = Object().Position();
    emitter = newEmitter;
    Engine::UiRect::Of(Object())->SetSize(startSize);
    Start(Live());
}

Routine UITween_ParticleBehavior::Live() {
    while (timer < lifetime) {
        timer += Clock::Current().DeltaSeconds();
        co_await Engine::EndOfFrame();
    }
    if (emitter) emitter->Forget(*this);
    Object().Destroy();
}

void UITween_ParticleBehavior::StartAltTime() {
    altLifetime = lifetime - timer;
    Start(Travel());
}

Routine UITween_ParticleBehavior::Travel() {
    while (timer < lifetime) {
        altTimer += Clock::Current().DeltaSeconds();
        co_await Engine::EndOfFrame();
    }
}

float UITween_ParticleBehavior::RandomValue() const {
    Engine::Random random(static_cast<std::uint32_t>(Object().InstanceNumber()) * 100);
    return random.Float();
}

}  // namespace Dired::VFX::UITWeen
