#pragma once

#include "engine/animation/Animator.h"
#include "game/scenes/AnimatedTransitionController.h"

namespace Rivoze::Global::TransitionAnimation {

// Each half has an animator of its own, which is shown only while it plays. Promised to other programs.
class IntroOutroAnimatorsAnimatedTransitionController : public AnimatedTransitionController {
public:
    static auto Fields() {
        using Self = IntroOutroAnimatorsAnimatedTransitionController;
        return AnimatedTransitionController::Fields() +
               Engine::Members<&Self::introAnimator, &Self::introAnimatorRoot, &Self::outroAnimator,
                               &Self::outroAnimatorRoot, &Self::identifier, &Self::useAnimatorTriggers,
                               &Self::transitionInAnimationStateName, &Self::transitionOutAnimationStateName,
                               &Self::transitionInAnimation, &Self::transitionOutAnimation,
                               &Self::transitionInTrigger, &Self::transitionOutTrigger>();
    }

    std::string TransitionIdentifier() const override { return identifier; }

protected:
    Engine::Task<> DoTransitionInAnimation() override;
    Engine::Task<> DoTransitionOutAnimation() override;

private:
    Engine::Task<> DoTransition(Engine::Handle<Engine::Animator> animator, Engine::Name trigger,
                                Engine::Name transitionClip, Engine::Name transitionState,
                                Engine::Handle<Engine::SceneObject> animatorRoot) const;

    Engine::Handle<Engine::Animator> introAnimator, outroAnimator;
    Engine::Handle<Engine::SceneObject> introAnimatorRoot, outroAnimatorRoot;
    std::string identifier;
    // Both halves begin with their trigger. Then the clip is waited for, or the state where this is off.
    bool useAnimatorTriggers = false;
    Engine::Name transitionInAnimationStateName, transitionOutAnimationStateName;
    Engine::Name transitionInAnimation, transitionOutAnimation;
    Engine::Name transitionInTrigger, transitionOutTrigger;
};

}  // namespace Rivoze::Global::TransitionAnimation

namespace Game {
using Rivoze::Global::TransitionAnimation::IntroOutroAnimatorsAnimatedTransitionController;
}
