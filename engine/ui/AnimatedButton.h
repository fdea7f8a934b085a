#pragma once

#include "engine/animation/Animator.h"
#include "engine/scene/DataEvent.h"
#include "engine/ui/Control.h"

namespace Rivoze::Source {

// The game's button: a tap plays its animator's state "Pressed", and the click comes when that has been seen,
// if the button could still be pressed then.
class AnimatedButton : public Engine::Control, public Engine::ClickHandler {
public:
    static auto Fields() {
        using Self = AnimatedButton;
        return Control::Fields() +
               Engine::Members<&Self::overrideAnimationWaitTime, &Self::animationOverrideWaitTime,
                               Engine::Optional(&Self::buttonImage), &Self::nonInteractiveImageAlpha,
                               &Self::CanPressDuringAnimation, &Self::onClick>();
    }
    static auto Operations() {
        return Engine::Members<&AnimatedButton::Press, &AnimatedButton::Play,
                               &AnimatedButton::SetInteractable>();
    }

    Engine::DataEvent onClick;

    // Whether one was pressed whose click is still to come.
    static bool IsAnyPressed();
    void SetInteractable(bool newInteractable) override;
    // As a tap does. Nothing while it isn't interactable.
    void Press();
    // Plays a state of its animator, as long as it is interactable.
    void Play(const std::string& animName);

    bool IsPressUnderWay() const override { return isPressed; }
    void OnPointerClick(const Engine::PointerEvent& eventData) override;
    void WhenDisabled() override;

private:
    Engine::Routine WaitForAnimation();
    bool IsInReach() const;
    void Click();

    // Waits for a set time instead of the animation's length.
    bool overrideAnimationWaitTime = false;
    float animationOverrideWaitTime = 0;
    // Dimmed while it isn't interactable.
    Engine::Handle<Engine::Image> buttonImage;
    float nonInteractiveImageAlpha = 1;
    // Whether a tap during the animation counts: it delivers the click that waits, and begins another.
    bool CanPressDuringAnimation = false;

    bool isPressed = false;  // and the click is still to come
    Engine::RoutineHandle waitForAnimation;
};

}  // namespace Rivoze::Source

namespace Engine {
using Rivoze::Source::AnimatedButton;
}
