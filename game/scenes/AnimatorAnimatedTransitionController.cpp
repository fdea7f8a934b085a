/*
 * Supplies the two animations of a transition by one shared path, Play, which either plays a state
 * or fires a trigger and follows its clip. If told so, the root is shown before the first half and
 * hidden after the second.
 */
#include "game/scenes/AnimatorAnimatedTransitionController.h"

#include "engine/animation/AnimatorAsyncExtensions.h"

namespace Rivoze::Global::TransitionAnimation {

using Engine::Handle;
using Engine::Name;
using Engine::SceneObject;
using Engine::Task;
using Engine::WaitPhase;
namespace AnimatorAsyncExtensions = Engine::AnimatorAsyncExtensions;

Task<> AnimatorAnimatedTransitionController::Play(Name trigger, Name clip, Name state) const {
    if (!useAnimatorTriggers)
        return AnimatorAsyncExtensions::PlayStateAndAwaitEnd(animator, state, 1, WaitPhase::Routines);
    return AnimatorAsyncExtensions::PlayAndAwaitAnimationByTrigger(animator, trigger, clip,
                                                                   WaitPhase::Routines);
}

Task<> AnimatorAnimatedTransitionController::DoTransitionInAnimation() {
    // The root is shown first, so that the animation doesn't start on a hidden object.
    if (enableAndDisableAnimatorRoot) animatorRoot->SetActive(true);
    return Play(transitionInTrigger, transitionInAnimation, transitionInAnimationStateName);
}

Task<> AnimatorAnimatedTransitionController::DoTransitionOutAnimation() {
    Task<> animation = Play(transitionOutTrigger, transitionOutAnimation, transitionOutAnimationStateName);
    return enableAndDisableAnimatorRoot ? HideAfter(std::move(animation), animatorRoot) : animation;
}

// Being static, it takes the root as a parameter, which the coroutine keeps for itself; it can
// finish without touching the controller again.
Task<> AnimatorAnimatedTransitionController::HideAfter(Task<> animation, Handle<SceneObject> root) {
    co_await animation;
    root->SetActive(false);
}

}  // namespace Rivoze::Global::TransitionAnimation
