/*
 * Draws a random time from 0 to MaxDelay whenever it is enabled and advances the figure's Animated
 * by it, if there is one.
 */
#include "engine/animation/DesyncSpineAnim.h"

#include "engine/animation/Animated.h"
#include "engine/core/Random.h"

namespace Engine {

void DesyncSpineAnim::WhenEnabled() {
    const SceneObject& figure = animation ? *animation : Object();
    if (Animated* animated = figure.Get<Animated>())
        animated->Advance(Randoms::Current().decoration.Float(0, MaxDelay));
}

}  // namespace Engine
