#pragma once

#include "engine/scene/SceneObject.h"

namespace Engine {

// Lets an animation's events show and hide its object. Promised to other programs.
class AnimationHelper : public Component {
public:
    static auto Operations() {
        return Members<&AnimationHelper::EnableSceneObject, &AnimationHelper::DisableSceneObject>();
    }

    void EnableSceneObject() { Object().SetActive(true); }
    void DisableSceneObject() { Object().SetActive(false); }
};

}  // namespace Engine
