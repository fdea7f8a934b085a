/*
 * Declares a transition whose two halves are played by an animator, set up wholly through bound
 * fields. The base class decides when each half runs and loads the scene between them; this class
 * only says how they are played.
 */
#pragma once

#include "engine/animation/Animator.h"
#include "game/scenes/AnimatedTransitionController.h"

namespace Rivoze::Global::TransitionAnimation {

// One animator plays both halves.
class AnimatorAnimatedTransitionController : public AnimatedTransitionController {
public:
    static auto Fields() {
        using Self = AnimatorAnimatedTransitionController;
        return AnimatedTransitionController::Fields() +
               Engine::Members<&Self::identifier, &Self::animator, &Self::animatorRoot,
                               &Self::enableAndDisableAnimatorRoot, &Self::useAnimatorTriggers,
                               &Self::transitionInAnimationStateName, &Self::transitionOutAnimationStateName,
                               &Self::transitionInAnimation, &Self::transitionOutAnimation,
                               &Self::transitionInTrigger, &Self::transitionOutTrigger>();
    }

    std::string TransitionIdentifier() const override { return identifier; }

protected:
    // The base loads the next scene as soon as this task ends, so it mustn't end before the screen
    // is covered.
    Engine::Task<> DoTransitionInAnimation() override;
    // Awaited even when Stop has prevented the load, because the screen is covered by then.
    // OnTransitionEnd is raised after it.
    Engine::Task<> DoTransitionOutAnimation() override;

private:
    // Callers pass all three names: the trigger and clip count only with useAnimatorTriggers, the
    // state only without it.
    Engine::Task<> Play(Engine::Name trigger, Engine::Name clip, Engine::Name state) const;
    static Engine::Task<> HideAfter(Engine::Task<> animation, Engine::Handle<Engine::SceneObject> root);

    std::string identifier;
    Engine::Handle<Engine::Animator> animator;
    // Shown only while the transition goes on, if told so.
    Engine::Handle<Engine::SceneObject> animatorRoot;
    // When false, neither half touches animatorRoot, so it can be left unset.
    bool enableAndDisableAnimatorRoot = false;
    // Each half begins with a trigger and is under way once its clip plays; otherwise its state is played.
    bool useAnimatorTriggers = false;
    Engine::Name transitionInAnimationStateName, transitionOutAnimationStateName;
    // Each clip belongs to the trigger of the same half below, and the two have to be changed
    // together.
    Engine::Name transitionInAnimation, transitionOutAnimation;
    Engine::Name transitionInTrigger, transitionOutTrigger;
};

}  // namespace Rivoze::Global::TransitionAnimation

namespace Game {
using Rivoze::Global::TransitionAnimation::AnimatorAnimatedTransitionController;
}
