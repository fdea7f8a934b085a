#include "engine/animation/Pulse.h"

#include "engine/core/Clock.h"

namespace Engine {

void Pulse::Play(Curve newSizes, float newDelay) {
    if (!isPlaying) own = shown = Object().LocalScale();
    isPlaying = true;
    sizes = std::move(newSizes);
    time = -newDelay;
    Scale(sizes.At(0));
}

void Pulse::Stop() {
    if (!isPlaying) return;
    isPlaying = false;
    Scale(1);
}

void Pulse::Scale(float factor) {
    // Another size than the one it was given here: someone else scales it too, and that one is its own.
    if (Object().LocalScale() != shown) own = Object().LocalScale();
    shown = own * factor;
    Object().SetLocalScale(shown);
}

void Pulse::WhenEnabled() {
    if (!whenShown.Keys().empty()) Play(whenShown, delay);
}

void Pulse::LateInFrame() {
    if (!isPlaying) return;
    time += Clock::Current().DeltaSeconds();
    if (time >= sizes.Length()) return Stop();
    Scale(sizes.At(static_cast<float>(time)));
}

}  // namespace Engine
