#include "engine/animation/AnimationComponents.h"

#include "engine/animation/AnimationDisableOnComplete.h"
#include "engine/animation/Animator.h"
#include "engine/animation/DelayedParticleSystemStart.h"
#include "engine/animation/DesyncSpineAnim.h"
#include "engine/animation/Pulse.h"
#include "engine/animation/SliderAnimatorHandler.h"
#include "engine/animation/SyncSpineAnim.h"
#include "engine/animation/TimelineController.h"
#include "engine/animation/Turning.h"
#include "engine/scene/Templates.h"

namespace Engine {

void RegisterAnimationComponents(ComponentTypes& types) {
    types.AddAll<Animator, Pulse, Timeline, Turning>();
    types.AddAll<SyncSpineAnim, SyncSpineAnimUI, DesyncSpineAnim, DelayedParticleSystemStart>();
    types.AddAll<AnimationDisableOnComplete, SliderAnimatorHandler, TimelineController>();
}

}  // namespace Engine
