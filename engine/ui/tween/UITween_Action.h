#pragma once

#include <cstdint>
#include <string>

#include "engine/scene/DataEvent.h"
#include "engine/ui/tween/UITween_Effect.h"

namespace Dired::VFX::UITWeen {

// An effect with its timing: when it begins, how long it lasts, whether it repeats or runs backwards, and who
// is told. It only keeps the time; an execution brings it to an element.
class UITween_Action {
public:
    static auto Fields() {
        using Self = UITween_Action;
        return Members<&Self::name, &Self::delay, &Self::duration, &Self::timeScale, &Self::loop,
                       &Self::reset, &Self::revert, &Self::effect, &Self::newRestTransform,
                       &Self::newRestOnFirstPlay, &Self::targetTransform, &Self::onStart, &Self::onDelay,
                       &Self::onStop, &Self::onClipFinish>();
    }

    std::string name;
    // In seconds. Both pass faster or slower with the scale.
    float delay = 0, duration = 0, timeScale = 1;
    bool loop = false;
    // When it ends, the element goes back to where the effect begins.
    bool reset = false;
    // Backwards.
    bool revert = false;
    EffectReference effect;
    // The element's rest is where it stands when the action is played, or at its first step, instead of where
    // it was created.
    bool newRestTransform = false;
    bool newRestOnFirstPlay = false;
    // What "moveTowards" heads for.
    Engine::Handle<Engine::SceneObject> targetTransform;
    // The beginning, the end of the delay, `Stop`, and the end of each run.
    Engine::DataEvent onStart, onDelay, onStop, onClipFinish;

    // Begins anew, the delay included. The number makes its random choices differ from others played in the
    // same frame.
    void Play() { Play(static_cast<std::int32_t>(name.size())); }
    void Play(std::int32_t number);
    void Stop();
    // There is no going on: the next `Play` begins anew.
    void Pause() { isPlaying = false; }
    // The frame's step.
    void Advance(float seconds);

    bool IsPlaying() const { return isPlaying; }
    // The moment of the effect, from 0 to 1, or a little beyond in the last frame.
    float GetActionTime() const { return revert ? 1 - actionTime : actionTime; }
    void SetActionTime(float time) { actionTime = time; }
    // Chooses between the two curves of a channel: the same for all channels of one play.
    float GetNormalizedRandom() const;
    std::int32_t Seed() const { return seed; }
    // Other random choices, without playing it.
    void NewSeed(std::int32_t variation);

private:
    void SetDelay();

    float time = 0, delayTime = 0, actionTime = 0;
    bool isPlaying = false;
    bool delayed = false;  // its delay has passed
    std::int32_t seed = 0;
};

}  // namespace Dired::VFX::UITWeen
