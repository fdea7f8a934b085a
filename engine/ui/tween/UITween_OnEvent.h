#pragma once

#include <optional>

#include "engine/ui/tween/UITween_ActionExecution.h"

namespace Dired::VFX::UITWeen {

// Plays actions as its element comes into the game: when it is created, each time it appears, and in its
// first frame. Promised to other programs.
class UITween_OnEvent : public Engine::Component {
public:
    static auto Fields() {
        return Members<&UITween_OnEvent::onEnable, &UITween_OnEvent::onAwake, &UITween_OnEvent::onStart>();
    }

    UITween_Action onEnable, onAwake, onStart;

    void WhenCreated() override {
        execution.emplace(Object());
        Play(onAwake);
    }
    void WhenEnabled() override { Play(onEnable); }
    void FirstFrame() override { Play(onStart); }
    void LateInFrame() override {
        for (UITween_Action* action : {&onEnable, &onAwake, &onStart}) execution->UpdateAction(*action);
    }

private:
    // Elements in different places choose differently.
    void Play(UITween_Action& action) {
        if (action.effect) action.Play(static_cast<std::int32_t>(Object().Position().Length()));
    }

    std::optional<UITween_ActionExecution> execution;
};

}  // namespace Dired::VFX::UITWeen
