#pragma once

#include <filesystem>
#include <memory>

#include "engine/app/GlContext.h"
#include "engine/draw/GlRenderer.h"
#include "engine/frame/Screen.h"

namespace Engine {

class Commands;

// Takes pictures of the running game at any size, whether it has a window or not, and leaves it as it was.
// Without a window the first one opens what is needed to draw.
class Shot {
public:
    // Throws std::runtime_error where nothing can be drawn.
    Picture Take(Vec2 size = Screen::reference);

    // shot FILE [WIDTHxHEIGHT]
    void AddTo(Commands& commands);

private:
    struct Unseen {
        GlContext context = GlContext::Unseen();
        GlRenderer renderer;
    };
    std::unique_ptr<Unseen> unseen;
};

}  // namespace Engine
