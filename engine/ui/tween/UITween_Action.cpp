/*
 * Keeps the time of one action and tells its events. `Play` sets the clock back and picks a seed,
 * then `Advance` uses up the delay before it moves `actionTime` towards 1, where a run ends and a
 * loop begins again without a delay.
 */
#include "engine/ui/tween/UITween_Action.h"

#include "engine/core/Clock.h"
#include "engine/core/Random.h"

namespace Dired::VFX::UITWeen {

void UITween_Action::NewSeed(std::int32_t variation) {
    // Unsigned, so that a large product wraps around instead of overflowing.
    const auto frame = static_cast<std::uint32_t>(Engine::Clock::Current().Frame());
    seed = static_cast<std::int32_t>(frame * static_cast<std::uint32_t>(variation));
}

void UITween_Action::Play(std::int32_t number) {
    time = 0;
    NewSeed(static_cast<std::int32_t>(static_cast<std::uint32_t>(number) + 10));
    isPlaying = true;
    // One that was stopped on its way shows where it was until it runs again.
    if (actionTime >= 1) actionTime = 0;
    SetDelay();
    onStart();
}

void UITween_Action::SetDelay() {
    delayTime = 0;
    delayed = delay == 0;
    if (delayed) onDelay();
}

void UITween_Action::Advance(float seconds) {
    if (delayed) {
        time += seconds * timeScale;
        actionTime = time / duration;
    } else {
        delayTime += seconds * timeScale;
        // This step only ends the delay. The effect's own time begins with the next one, and what
        // went over isn't carried on.
        if (delay < delayTime) {
            delayed = true;
            onDelay();
        }
    }
    if (actionTime < 1) return;
    if (loop) {
        time = 0;
    } else {
        isPlaying = false;
    }
    if (reset) actionTime = time = 0;
    onClipFinish();
}

void UITween_Action::Stop() {
    time = 0;
    isPlaying = false;
    if (reset) SetDelay();
    onStop();
}

float UITween_Action::GetNormalizedRandom() const {
    Engine::Random random(static_cast<std::uint32_t>(seed));
    return random.Float();
}

}  // namespace Dired::VFX::UITWeen
