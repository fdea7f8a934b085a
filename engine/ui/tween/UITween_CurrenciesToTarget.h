#pragma once

#include <vector>

#include "engine/core/Curve.h"
#include "engine/scene/DataEvent.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Image.h"
#include "engine/ui/tween/UITween_ParticleBehavior.h"

namespace Dired::VFX::UITWeen {

// Throws out pictures that fly to a target: coins from a chest to the counter. They come one after the other
// at a rate, in bursts, or both, and each bends and trembles on its own way. Places are in the world.
class UITween_CurrenciesToTarget : public Engine::Component {
public:
    struct Burst {
        static auto Fields() {
            return Engine::Members<&Burst::time, &Burst::count, &Burst::repete, &Burst::interval>();
        }
        float time = 0;  // after the delay
        Engine::MinMaxCurve count;
        int repete = 1;
        float interval = 0;
    };

    static auto Fields() {
        using Self = UITween_CurrenciesToTarget;
        return Engine::Members<&Self::sprite, &Self::particlePrefab, &Self::range, &Self::delay,
                               &Self::duration, &Self::loop, &Self::playOnAwake, &Self::parentToCanvas,
                               &Self::startSize, &Self::rate, &Self::startLife, &Self::startRotation,
                               &Self::startColor, &Self::rotationOverLifeTime, &Self::scaleOverLifeTime,
                               &Self::moveCurve, &Self::moveXOffset, &Self::moveYOffset, &Self::noise,
                               &Self::noiseOverLife, &Self::target, &Self::delayToTarget, &Self::bursts,
                               &Self::onFirstHit, &Self::onLasttHit, &Self::onHit>();
    }
    static auto Operations() {
        using Self = UITween_CurrenciesToTarget;
        return Engine::Members<&Self::Play, &Self::Stop, &Self::UpdateBursts, &Self::CleanAll>();
    }

    Engine::Name sprite;
    Engine::Template<Engine::Image> particlePrefab;  // a plain picture if not given
    Engine::Vec2 range;                              // they begin up to so far from the emitter
    // Seconds of one cycle, and those in which nothing comes yet.
    float delay = 0, duration = 1;
    bool loop = false, playOnAwake = false;
    // They lie above all else in the tree.
    bool parentToCanvas = false;
    Engine::Vec2 startSize{100, 100};

    Engine::MinMaxCurve rate;           // a second, by the cycle's seconds
    Engine::MinMaxCurve startLife{1};   // seconds, by the cycle's share
    Engine::MinMaxCurve startRotation;  // between its two constants
    Engine::MinMaxColor startColor;     // by the cycle's share

    Engine::MinMaxCurve rotationOverLifeTime;  // degrees a frame
    Engine::MinMaxCurve scaleOverLifeTime{1};
    // How far on the way to the target, and beside it, by the share of the travel.
    Engine::MinMaxCurve moveCurve{Engine::Curve::Straight({{0, 0}, {1, 1}})};
    Engine::MinMaxCurve moveXOffset, moveYOffset;
    Engine::Vec2 noise;
    Engine::MinMaxCurve noiseOverLife{1};

    Engine::Handle<Engine::SceneObject> target;
    float delayToTarget = 0;  // from its birth until a picture sets off
    std::vector<Burst> bursts;

    // The first one has ended its life, all have, one has come to the target.
    Engine::DataEvent onFirstHit, onLasttHit, onHit;

    // Begins a cycle. What emits already goes on, so that two cycles give more than one.
    void Play();
    // Removes all pictures. With a loop, the next cycle comes all the same.
    void Stop();
    // How often each burst comes from the next cycle on.
    void UpdateBursts(int repeat);
    void CleanAll();

    void FirstFrame() override;
    void WhenDisabled() override { Stop(); }

    void Forget(UITween_ParticleBehavior& particle) { std::erase(pool, &particle); }

private:
    Engine::Routine Cycle();
    Engine::Routine Emit();
    Engine::Routine Fire(Burst burst, float wait);

    void SpawnParticle();
    void PoolCheckingEvents();
    void Move(UITween_ParticleBehavior& particle);
    void MoveToTarget(UITween_ParticleBehavior& particle);
    float GetNoise(const UITween_ParticleBehavior& particle) const;
    float CycleShare() const { return duration > 0 ? currentTime / duration : 0; }

    float currentTime = 0;
    bool isPlaying = false;
    bool firstHit = false, lastHit = false;
    // Those of this cycle.
    std::vector<Engine::Handle<UITween_ParticleBehavior>> pool;
};

}  // namespace Dired::VFX::UITWeen
