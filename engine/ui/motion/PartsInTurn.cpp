#include "engine/ui/motion/PartsInTurn.h"

#include "engine/animation/Pulse.h"

namespace Engine {

Routine PartsInTurn::Follow() {
    // The parts are created after this one, and take the size that they find for their own.
    co_await EndOfFrame();
    static const Curve sizes({{0, 0.7f}, {0.32f, 1, 0, 0, Easing::OutBack}});
    float wait = delay;
    for (const auto& part : Object().Children()) {
        if (!part->IsActive()) continue;
        part->GetOrAdd<Pulse>().Play(sizes, wait);
        wait += apart;
    }
}

}  // namespace Engine
