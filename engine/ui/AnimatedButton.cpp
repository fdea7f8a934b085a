#include "engine/ui/AnimatedButton.h"

#include "engine/async/Waits.h"
#include "engine/scene/World.h"
#include "engine/ui/Interface.h"

namespace Rivoze::Source {

using Engine::Animator;

bool AnimatedButton::IsAnyPressed() {
    bool isAnyPressed = false;
    Engine::World::Current().VisitActive([&](const Engine::SceneObject& object) {
        const auto* button = object.Get<AnimatedButton>();
        isAnyPressed = button && button->isPressed;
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
    if (isPressed) {
        if (!CanPressDuringAnimation) return;
        waitForAnimation.Stop();
        Click();
    }
    Press();
}

void AnimatedButton::Press() {
    if (!IsInPlay() || !interactable) return;
    isPressed = true;
    if (Animator* animator = Get<Animator>()) animator->Play("Pressed");
    waitForAnimation.Stop();
    waitForAnimation = Start(WaitForAnimation());
}

bool AnimatedButton::IsInReach() const { return Engine::Interface::Current().IsInReach(Object()); }

void AnimatedButton::Play(const std::string& animName) {
    Animator* animator = Get<Animator>();
    if (interactable && animator) animator->Play(animName);
}

Engine::Routine AnimatedButton::WaitForAnimation() {
    // The middle of one at the screen's edge may be out of reach from the start.
    const bool wasInReach = IsInReach();
    co_await Engine::EndOfFrame();
    if (const Animator* animator = Get<Animator>()) {
        const float length = animator->CurrentState().length;
        co_await Engine::Seconds(overrideAnimationWaitTime ? animationOverrideWaitTime : length);
    }
    // Another press may have locked it meanwhile, or opened a dialog over it.
    if (CanBePressed() && (IsInReach() || !wasInReach)) {
        Click();
    } else {
        isPressed = false;
    }
}

void AnimatedButton::Click() {
    // First, as the click may press it again or put it away.
    isPressed = false;
    PressDone();
    onClick();
}

void AnimatedButton::WhenDisabled() {
    Control::WhenDisabled();
    waitForAnimation.Stop();
    // It may be shown again, and is to answer then.
    isPressed = false;
}

}  // namespace Rivoze::Source
