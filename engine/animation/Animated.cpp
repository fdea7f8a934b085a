#include "engine/animation/Animated.h"

#include <algorithm>

#include "engine/core/Clock.h"

namespace Engine {

void Animated::StartMoving() { Animators::Current().Add(*this); }

void Animated::StopMoving() {
    if (moves) Animators::Current().Remove(*this);
}

void Animators::Add(Animated& animated) {
    if (animated.moves) return;
    animated.moves = true;
    moving.push_back(&animated);
}

void Animators::Remove(Animated& animated) {
    animated.moves = false;
    std::ranges::replace(moving, &animated, nullptr);
}

void Animators::Run() {
    const Clock& clock = Clock::Current();
    const float scaled = clock.DeltaSeconds();
    const float unscaled = std::chrono::duration<float>(clock.UnscaledStep()).count();
    // Those that begin meanwhile are appended, and move from the next frame on.
    const std::size_t count = moving.size();
    for (std::size_t i = 0; i < count; ++i) {
        Animated* animated = moving[i];
        if (!animated) continue;
        animated->Advance(animated->unscaled ? unscaled : scaled);
        if (moving[i] && animated->IsAtRest()) Remove(*animated);
    }
    std::erase(moving, nullptr);
}

}  // namespace Engine
