#include "engine/ui/tween/UITween_CurrenciesToTarget.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/core/Noise.h"
#include "engine/core/Random.h"

namespace Dired::VFX::UITWeen {

using Engine::Clock;
using Engine::Image;
using Engine::Routine;
using Engine::SceneObject;
using Engine::Vec3;

// --- The cycle

void UITween_CurrenciesToTarget::FirstFrame() {
    if (playOnAwake) Play();
}

void UITween_CurrenciesToTarget::Play() {
    // Those still alive end their lives where they are.
    pool.clear();
    firstHit = lastHit = false;
    isPlaying = true;
    currentTime = 0;
    Start(Cycle());
    Start(Emit());
    for (const Burst& burst : bursts) {
        for (int i = 0; i < burst.repete; ++i)
            Start(Fire(burst, burst.time + delay + burst.interval * static_cast<float>(i)));
    }
}

void UITween_CurrenciesToTarget::Stop() {
    isPlaying = false;
    currentTime = 0;
    CleanAll();
}

void UITween_CurrenciesToTarget::UpdateBursts(int repeat) {
    for (Burst& burst : bursts) burst.repete = repeat;
}

void UITween_CurrenciesToTarget::CleanAll() {
    firstHit = lastHit = false;
    for (const auto& particle : std::exchange(pool, {})) {
        if (particle) particle->Object().Destroy();
    }
}

Routine UITween_CurrenciesToTarget::Cycle() {
    while (currentTime <= duration) {
        PoolCheckingEvents();
        if (currentTime > delay) {
            const auto moved = pool;
            for (const auto& particle : moved) {
                if (particle) Move(*particle);
            }
        }
        currentTime += Clock::Current().DeltaSeconds();
        co_await Engine::EndOfFrame();
    }
    loop ? Play() : Stop();
}

void UITween_CurrenciesToTarget::PoolCheckingEvents() {
    const auto hasLived = [](const auto& particle) { return particle && particle->GetNormalTimer() >= 1; };
    if (!firstHit && std::ranges::any_of(pool, hasLived)) {
        firstHit = true;
        onFirstHit();
    }
    if (!lastHit && firstHit && pool.empty()) {
        lastHit = true;
        onLasttHit();
    }
}

// --- New ones

Routine UITween_CurrenciesToTarget::Emit() {
    for (;;) {
        if (isPlaying && delay < currentTime) SpawnParticle();
        const float perSecond = rate.At(currentTime);
        if (perSecond <= 0) co_return;
        co_await Engine::Seconds(1 / perSecond);
    }
}

Routine UITween_CurrenciesToTarget::Fire(Burst burst, float wait) {
    co_await Engine::Seconds(wait);
    for (int spawned = 0; burst.count.At(CycleShare()) > static_cast<float>(spawned); ++spawned)
        SpawnParticle();
}

void UITween_CurrenciesToTarget::SpawnParticle() {
    Image& image =
        particlePrefab ? particlePrefab.Make(&Object()) : Object().AddChild("UI_Particle").Add<Image>();
    SceneObject& object = image.Object();
    image.SetSprite(sprite);

    const auto frame = static_cast<std::uint32_t>(Clock::Current().Frame());
    Engine::Random random(frame + static_cast<std::uint32_t>(object.InstanceNumber()));
    const float x = random.Float(-1, 1) * range.x, y = random.Float(-1, 1) * range.y;
    object.SetPosition(Object().Position() + Vec3(x, y));
    object.SetEulerAngles({0, 0, random.Float(startRotation.minConstant, startRotation.maxConstant)});

    auto& particle = object.Add<UITween_ParticleBehavior>();
    const float choice = particle.RandomValue();
    image.SetColor(startColor.At(CycleShare(), choice));
    pool.emplace_back(particle);
    particle.StartParticle(startLife.At(CycleShare(), choice), startSize, *this);
    particle.After(delayToTarget, [&particle] { particle.StartAltTime(); });
    object.SetLocalScale(Vec3(1, 1, 1) * scaleOverLifeTime.At(0));
    if (parentToCanvas) object.SetParent(&object.Root());
}

// --- On their way

void UITween_CurrenciesToTarget::Move(UITween_ParticleBehavior& particle) {
    if (target) MoveToTarget(particle);
    SceneObject& object = particle.Object();
    const float life = particle.GetNormalTimer();
    const Vec3 turn{0, 0, rotationOverLifeTime.At(life)};
    object.SetLocalRotation(object.LocalRotation() * Engine::Quaternion::FromEuler(turn));
    object.SetLocalScale(Vec3(1, 1, 1) * scaleOverLifeTime.At(life));
}

void UITween_CurrenciesToTarget::MoveToTarget(UITween_ParticleBehavior& particle) {
    constexpr float near = 0.1f;
    const Vec3 goal = target->Position();
    const float travelled = particle.GetNormalAltTimer(), trembling = GetNoise(particle);
    Vec3 place = Mix(particle.GetOrigin(), goal, moveCurve.At(travelled, particle.RandomValue()));
    place.x += moveXOffset.At(travelled) + trembling * noise.x;
    place.y += moveYOffset.At(travelled) + trembling * noise.y;
    particle.Object().SetPosition(place);
    if (particle.hasHit || (goal - place).Length() >= near) return;
    particle.hasHit = true;
    onHit();
}

float UITween_CurrenciesToTarget::GetNoise(const UITween_ParticleBehavior& particle) const {
    const auto time = static_cast<float>(Clock::Current().ScaledSeconds());
    const float height = Engine::PerlinNoise(time, static_cast<float>(particle.Object().InstanceNumber()));
    return (2 * height - 1) * noiseOverLife.At(particle.GetNormalTimer());
}

}  // namespace Dired::VFX::UITWeen
