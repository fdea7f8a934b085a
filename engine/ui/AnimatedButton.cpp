#include "engine/ui/AnimatedButton.h"

#include "engine/async/Waits.h"
#include "engine/scene/World.h"

namespace Rivoze::Source {

using Engine::Animator;

bool AnimatedButton::IsAnyPressed() {
    bool isAnyPressed = false;
    Engine::World::Current().VisitActive([&](const Engine::SceneObject& object) {
        const auto* button = object.Get<AnimatedButton>();
        isAnyPressed = button && button->isAnimating;
        return !isAnyPressed;
    });
    return isAnyPressed;
}

void AnimatedButton::SetInteractable(bool newInteractable) {
    Control::SetInteractable(newInteractable);
    if (buttonImage) buttonImage->SetAlpha(newInteractable ? 1 : nonInteractiveImageAlpha);
}

void AnimatedButton::OnPointerClick(const Engine::PointerEvent& eventData) {
    if (eventData.button != Engine::PointerButton::Primary || !interactable) return;
    if (isAnimating) {
        if (!CanPressDuringAnimation) return;
        waitForAnimation.Stop();
        Click();
    }
    Press();
}

void AnimatedButton::Press() {
    if (!IsInPlay() || !interactable) return;
    if (Animator* animator = Get<Animator>()) {
        isAnimating = true;
        animator->Play("Pressed");
    }
    waitForAnimation.Stop();
    waitForAnimation = Start(WaitForAnimation());
}

void AnimatedButton::Play(const std::string& animName) {
    Animator* animator = Get<Animator>();
    if (interactable && animator) animator->Play(animName);
}

Engine::Routine AnimatedButton::WaitForAnimation() {
    co_await Engine::EndOfFrame();
    if (const Animator* animator = Get<Animator>()) {
        const float length = animator->CurrentState().length;
        co_await Engine::Seconds(overrideAnimationWaitTime ? animationOverrideWaitTime : length);
    }
    Click();
}

void AnimatedButton::Click() {
    // First, as the click may press it again or put it away.
    isAnimating = false;
    PressDone();
    onClick();
}

void AnimatedButton::WhenDisabled() {
    Control::WhenDisabled();
    waitForAnimation.Stop();
    // It may be shown again, and is to answer then.
    isAnimating = false;
}

}  // namespace Rivoze::Source
