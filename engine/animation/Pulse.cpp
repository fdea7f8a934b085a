#include "engine/animation/Pulse.h"

#include "engine/core/Clock.h"

namespace Engine {

void Pulse::Play(Curve newSizes, float newDelay) {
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

Vec3 Pulse::OwnScale() const {
    // Another size than the one it was given here: someone else scales it too, and that one is its own.
    const Vec3 now = Object().LocalScale();
    return now == shown ? own : now;
}

void Pulse::Scale(float factor) {
    own = OwnScale();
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
