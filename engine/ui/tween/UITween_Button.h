#pragma once

#include <optional>

#include "engine/ui/PointerEvents.h"
#include "engine/ui/tween/UITween_ActionExecution.h"

namespace Dired::VFX::UITWeen {

// Answers pointers with actions on its element. Where two play at once, the later one of the list wins.
// Promised to other programs.
class UITween_Button : public Engine::Component, public Engine::HoverHandler, public Engine::PressHandler {
public:
    static auto Fields() {
        return Members<&UITween_Button::pointerDown, &UITween_Button::pointerUp,
                       &UITween_Button::pointerEnter, &UITween_Button::pointerExit>();
    }

    UITween_Action pointerDown, pointerUp, pointerEnter, pointerExit;

    void OnPointerDown(const Engine::PointerEvent&) override { pointerDown.Play(); }
    void OnPointerUp(const Engine::PointerEvent&) override { pointerUp.Play(); }
    void OnPointerEnter(const Engine::PointerEvent&) override { pointerEnter.Play(); }
    void OnPointerExit(const Engine::PointerEvent&) override { pointerExit.Play(); }

    void WhenCreated() override { execution.emplace(Object()); }
    void LateInFrame() override {
        for (UITween_Action* action : {&pointerDown, &pointerUp, &pointerEnter, &pointerExit})
            execution->UpdateAction(*action);
    }

private:
    std::optional<UITween_ActionExecution> execution;
};

}  // namespace Dired::VFX::UITWeen
