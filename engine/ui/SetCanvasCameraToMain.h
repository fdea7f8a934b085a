#pragma once

#include "engine/ui/Canvas.h"

namespace Engine {

// Puts a canvas before the main camera whenever this comes into play. Promised to other programs.
class SetCanvasCameraToMain : public Component {
public:
    static auto Fields() { return Members<&SetCanvasCameraToMain::effectCanvas>(); }

    Handle<Canvas> effectCanvas;

    void WhenEnabled() override {
        if (!effectCanvas) return;
        effectCanvas->inScene = false;
        effectCanvas->Fit();
    }
};

}  // namespace Engine
