/*
 * Opens an SDL window, or an offscreen one, with an OpenGL ES 3 context. Window may do so on a
 * thread of its own, and Take makes the context current on the thread that will draw. The private
 * constructor does the work for both kinds and throws where a step fails. Present then swaps the
 * frames and holds the drawing thread back by means of a fence.
 */
#include "engine/app/GlContext.h"

#include <GLES3/gl3.h>
#include <SDL.h>

#include <algorithm>
#include <stdexcept>
#include <string_view>

namespace Engine {
namespace {

// With room left for the window's frame.
Vec2 Fitting(Vec2 size) {
    SDL_Rect room;
    if (SDL_GetDisplayUsableBounds(0, &room) != 0) return size;
    // Shrinks both sides alike and never enlarges. With 1920x1040 usable, a wish for 1080x1920 is
    // scaled by 1040 * 0.92 / 1920, about 0.498, to roughly 538x957.
    return size *
           std::min({1.0f, static_cast<float>(room.h) * 0.92f / size.y, static_cast<float>(room.w) / size.x});
}

// SDL keeps something for each thread that speaks with it, and frees it only at the end of its own.
struct ThreadOfOurs {
    ~ThreadOfOurs() { SDL_TLSCleanup(); }
};

}  // namespace

std::future<GlContext> GlContext::Window(const std::string& title, Vec2 size) {
#ifdef __APPLE__
    constexpr auto when = std::launch::deferred;
#else
    constexpr auto when = std::launch::async;
#endif
    return std::async(when, [title, size] {
        const ThreadOfOurs thread;
        GlContext opened(nullptr, title, size, SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
        // A context can be current on only one thread at a time, so this one lets go before Take
        // claims it on another.
        SDL_GL_MakeCurrent(opened.window.get(), nullptr);
        return opened;
    });
}

GlContext GlContext::Take(std::future<GlContext> window) {
    // Waits until the window is open, or opens it here if that was deferred, and throws again what
    // its opening threw.
    GlContext taken = window.get();
    SDL_GL_MakeCurrent(taken.window.get(), taken.context.get());
    return taken;
}

GlContext GlContext::Unseen() { return {"offscreen", "", {16, 16}, SDL_WINDOW_HIDDEN}; }

GlContext::GlContext(const char* driver, const std::string& title, Vec2 size, unsigned flags) {
    const auto fail = [](const std::string& why) { throw std::runtime_error(why + ": " + SDL_GetError()); };
    const std::string noOpenGl = "The game draws with OpenGL ES 3, which can't be used here";
    if (driver) {
        SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, driver, SDL_HINT_OVERRIDE);
        // Nobody would see the event that a signal is turned into.
        SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
    }
    // A finger is not a mouse as well.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) fail("No drawing here");
    // SDL takes the offscreen driver by itself where there is no display. Nobody would see the window.
    const bool isUnseen = std::string_view(SDL_GetCurrentVideoDriver()) == "offscreen";
    // A hint that is set means that the offscreen driver was asked for, as Unseen does; without
    // one SDL fell back to it.
    if (isUnseen && !SDL_GetHint(SDL_HINT_VIDEODRIVER))
        throw std::runtime_error(
            "There is no display for a window. With --drive the game is played without one, by commands");
    if (!driver) size = Fitting(size);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
    SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
    window.reset(SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                  static_cast<int>(size.x), static_cast<int>(size.y),
                                  SDL_WINDOW_OPENGL | flags));
    if (!window) fail(noOpenGl);
    context.reset(SDL_GL_CreateContext(window.get()));
    if (!context) fail(noOpenGl);
}

void GlContext::CloseContext::operator()(void* context) const { SDL_GL_DeleteContext(context); }

void GlContext::CloseWindow::operator()(SDL_Window* window) const {
    SDL_DestroyWindow(window);
    // Balances the SDL_InitSubSystem of the constructor. The context is declared after the window
    // and so is deleted before it.
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

Vec2 GlContext::Size() const {
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(window.get(), &width, &height);
    return {static_cast<float>(width), static_cast<float>(height)};
}

void GlContext::DeleteFence::operator()(void* fence) const { glDeleteSync(static_cast<GLsync>(fence)); }

void GlContext::Present() {
    constexpr GLuint64 longest = 1'000'000'000;  // nanoseconds
    SDL_GL_SwapWindow(window.get());
    // This fence was set after the swap of the call before, so the wait leaves at most one frame
    // unfinished behind the new one. It gives up after a second, and the first call has nothing to
    // wait for.
    if (frameBefore) glClientWaitSync(static_cast<GLsync>(frameBefore.get()), 0, longest);
    frameBefore.reset(glFenceSync(GL_SYNC_GPU_COMMANDS_COMPLETE, 0));
}

}  // namespace Engine
