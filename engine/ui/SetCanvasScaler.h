#pragma once

#include "engine/scene/SceneObject.h"

namespace Engine {

// Screens of phones keep the layouts' width, those of tablets their height. Promised to other programs.
class SetCanvasScalerByDevice : public Component {
public:
    void SetCanvasScaler();
    void WhenCreated() override { SetCanvasScaler(); }
};

// A park section keeps its height on phones, and something between both on tablets.
// Promised to other programs.
class SetCanvasScalerForSection : public Component {
public:
    void SetCanvasScaler();
    void FirstFrame() override { SetCanvasScaler(); }
};

}  // namespace Engine
