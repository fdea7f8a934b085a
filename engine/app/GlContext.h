#pragma once

#include <future>
#include <memory>
#include <string>

#include "engine/core/Math.h"

struct SDL_Window;

namespace Engine {

// Where OpenGL ES 3 draws to: a window, or memory that nobody sees. Throws std::runtime_error where the
// machine has none.
class GlContext {
public:
    // Opens a window of this size, or as large as the display allows, beside the thread that asks. Only where
    // the system wants all windows on one thread it waits until somebody takes it.
    static std::future<GlContext> Window(const std::string& title, Vec2 size);
    // This thread draws there from now on.
    static GlContext Take(std::future<GlContext> window);
    static GlContext Unseen();

    // In pixels, which may be finer than the system's own units.
    Vec2 Size() const;
    // Shows what was drawn, once the frame before is finished. Otherwise a slow card falls ever further
    // behind the player's finger, and keeps all that it has yet to draw.
    void Present();
    SDL_Window* Sdl() const { return window.get(); }

private:
    GlContext(const char* driver, const std::string& title, Vec2 size, unsigned flags);

    struct CloseContext {
        void operator()(void* context) const;
    };
    struct CloseWindow {
        void operator()(SDL_Window* window) const;
    };
    struct DeleteFence {
        void operator()(void* fence) const;
    };
    std::unique_ptr<SDL_Window, CloseWindow> window;
    std::unique_ptr<void, CloseContext> context;
    std::unique_ptr<void, DeleteFence> frameBefore;
};

}  // namespace Engine
