#pragma once

#include "engine/animation/Animated.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

// Starts an animation of a figure from a moment of it, each time the figure appears.
// Promised to other programs.
class SyncSpineAnim : public Component {
public:
    static auto Fields() {
        return Members<&SyncSpineAnim::animName, &SyncSpineAnim::startTime, &SyncSpineAnim::loop,
                       Optional(&SyncSpineAnim::skeletonAnimation)>();
    }
    static auto Operations() { return Members<&SyncSpineAnim::PlayAnimation>(); }

    Name animName = "animation";
    float startTime = 0;
    bool loop = true;
    // Its own object if not given.
    Handle<SceneObject> skeletonAnimation;

    void PlayAnimation();

    void WhenEnabled() override { PlayAnimation(); }
};

// The same on a canvas.
class SyncSpineAnimUI : public SyncSpineAnim {};

}  // namespace Engine
