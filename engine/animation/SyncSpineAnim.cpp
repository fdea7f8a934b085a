/*
 * Plays animName from startTime on the figure, and does nothing when the figure has no
 * PlaysAnimations or the name is empty.
 */
#include "engine/animation/SyncSpineAnim.h"

#include "engine/animation/Animated.h"

namespace Engine {

void SyncSpineAnim::PlayAnimation() {
    const SceneObject& object = skeletonAnimation ? *skeletonAnimation : Object();
    PlaysAnimations* const figure = object.Get<PlaysAnimations>();
    if (figure && !animName.Empty()) figure->PlayAnimation(animName, loop, startTime);
}

}  // namespace Engine
