#pragma once

#include <optional>

#include "engine/ui/tween/UITween_ActionExecution.h"

namespace Dired::VFX::UITWeen {

// Marks an element that timelines bring actions to, and keeps its rest for all their clips.
// Promised to other programs.
class UITween_ActionClipObject : public Engine::Component {
public:
    // Takes what the element looks like now for its rest.
    void Setup() {
        execution.emplace(Object());
        started = true;
    }

    std::optional<UITween_ActionExecution> execution;
    // Whether that was for the timeline that plays now.
    bool started = false;
};

}  // namespace Dired::VFX::UITWeen
