#pragma once

#include "engine/scene/SceneObject.h"

namespace Engine {

// Beside a button: the device's back key presses it, as long as nothing covers it.
class BackKeyButton : public Component {
public:
    void WhenEnabled() override;
    void WhenDisabled() override;
};

}  // namespace Engine
