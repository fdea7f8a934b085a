#pragma once

#include <functional>

#include "engine/data/Members.h"
#include "engine/scene/Component.h"

namespace Engine {

// Passes two events of a slider's animation on to whoever drives the slider. Promised to other programs.
class SliderAnimatorHandler : public Component {
public:
    static auto Operations() {
        return Members<&SliderAnimatorHandler::UpdateCurrent, &SliderAnimatorHandler::UpdateNext>();
    }

    std::function<void()> OnUpdateCurrent, OnUpdateNext;

    void UpdateCurrent() {
        if (OnUpdateCurrent) OnUpdateCurrent();
    }
    void UpdateNext() {
        if (OnUpdateNext) OnUpdateNext();
    }
};

}  // namespace Engine
