#pragma once

#include "engine/scene/SceneObject.h"

namespace Engine {

// Copies of one figure that appear together don't move in step: each begins a little later in its animation.
class DesyncSpineAnim : public Component {
public:
    static auto Fields() {
        return Members<&DesyncSpineAnim::MaxDelay, Optional(&DesyncSpineAnim::animation)>();
    }

    float MaxDelay = 1;
    // The figure; its own object if not given.
    Handle<SceneObject> animation;

    void WhenEnabled() override;
};

}  // namespace Engine
