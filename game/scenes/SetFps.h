#pragma once

#include "engine/data/Members.h"
#include "engine/frame/Screen.h"
#include "engine/scene/Component.h"

namespace Game {

// How often a second its scene is drawn. Promised to other programs.
class SetFps : public Engine::Component {
public:
    static auto Fields() { return Engine::Members<&SetFps::fps>(); }

    int fps = 60;

    void FirstFrame() override { Engine::Screen::Current().targetFrameRate = fps; }
};

}  // namespace Game
