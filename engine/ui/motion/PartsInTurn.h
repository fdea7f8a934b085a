#pragma once

#include "engine/scene/SceneObject.h"

namespace Engine {

// When it appears, what lies directly below it follows part by part in the order of the tree: a dialog's
// content, its main button last.
class PartsInTurn : public Component {
public:
    static auto Fields() { return Members<&PartsInTurn::delay, &PartsInTurn::apart>(); }

    // Seconds before the first part comes, and between two.
    float delay = 0.04f, apart = 0.04f;

    void WhenEnabled() override { Start(Follow()); }

private:
    Routine Follow();
};

}  // namespace Engine
