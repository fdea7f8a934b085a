#include "engine/animation/AnimationComponents.h"

#include "engine/animation/Animator.h"
#include "engine/animation/Pulse.h"
#include "engine/animation/Timeline.h"
#include "engine/animation/Turning.h"
#include "engine/animation/TweenManager.h"
#include "engine/scene/Templates.h"

namespace Engine {

void RegisterAnimationComponents(ComponentTypes& types) {
    types.AddAll<Animator, Pulse, Timeline, Turning, TweenManager>();
}

}  // namespace Engine
