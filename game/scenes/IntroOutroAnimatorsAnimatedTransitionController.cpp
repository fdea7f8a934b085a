/*
 * Plays the two halves of an animated transition. Each override picks the fields of its half and
 * passes them to `DoTransition`, which shows the root, plays the animation, waits for its end and
 * hides the root again.
 */
#include "game/scenes/IntroOutroAnimatorsAnimatedTransitionController.h"

#include "engine/animation/AnimatorAsyncExtensions.h"

namespace Rivoze::Global::TransitionAnimation {

using Engine::Animator;
using Engine::Handle;
using Engine::Name;
using Engine::SceneObject;
using Engine::Task;
namespace AnimatorAsyncExtensions = Engine::AnimatorAsyncExtensions;

Task<> IntroOutroAnimatorsAnimatedTransitionController::DoTransitionInAnimation() {
    return DoTransition(introAnimator, transitionInTrigger, transitionInAnimation,
                        transitionInAnimationStateName, introAnimatorRoot);
}

Task<> IntroOutroAnimatorsAnimatedTransitionController::DoTransitionOutAnimation() {
    return DoTransition(outroAnimator, transitionOutTrigger, transitionOutAnimation,
                        transitionOutAnimationStateName, outroAnimatorRoot);
}

// Takes its arguments by value, since they must last in the coroutine across the wait.
Task<> IntroOutroAnimatorsAnimatedTransitionController::DoTransition(Handle<Animator> animator, Name trigger,
                                                                     Name transitionClip,
                                                                     Name transitionState,
                                                                     Handle<SceneObject> animatorRoot) const {
    animatorRoot->SetActive(true);
    // With `useAnimatorTriggers` off, the outro passes on `transitionOutTrigger` and
    // `transitionOutAnimationStateName`, and `transitionOutAnimation` plays no part.
    const Task<> played =
        useAnimatorTriggers
            ? AnimatorAsyncExtensions::PlayAndAwaitAnimationByTrigger(animator, trigger, transitionClip)
            : AnimatorAsyncExtensions::PlayAndAwaitAnimationByStateName(animator, trigger, transitionState);
    // Without this wait the root would be hidden as soon as the animation had begun.
    co_await played;
    animatorRoot->SetActive(false);
}

}  // namespace Rivoze::Global::TransitionAnimation
