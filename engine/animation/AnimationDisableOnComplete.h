#pragma once

#include "engine/animation/Animator.h"

namespace Engine {

// Hides its object when the animator there leaves a state. Promised to other programs.
class AnimationDisableOnComplete : public Component {
public:
    static auto Fields() { return Members<&AnimationDisableOnComplete::state>(); }

    Name state;

    void WhenCreated() override {
        Get<Animator>()->stateLeft.Subscribe(Handle(this), [this](Name left) {
            if (left == state) Object().SetActive(false);
        });
    }
};

}  // namespace Engine
