#pragma once

#include <chrono>
#include <cstdint>
#include <future>
#include <initializer_list>
#include <string>
#include <vector>

#include "engine/app/GlContext.h"
#include "engine/draw/DrawList.h"
#include "engine/draw/GlRenderer.h"
#include "engine/frame/Screen.h"

union SDL_Event;

namespace Engine {

// The window that the game is played in. While it is there every frame is shown in it, at the pace of the
// display; the screen is as large as the window, and the game hears what the player does there.
class Window {
public:
    // Opening takes as long as beginning the game, so that both happen at once.
    class Opening {
    public:
        explicit Opening(const std::string& title, Vec2 size);
        // One of each page of pictures that are shown first. They are read meanwhile.
        void Read(std::initializer_list<const char*> sprites);
        // Waits a moment for it.
        bool IsUnderWay() const;

    private:
        friend class Window;

        std::future<GlContext> context;
        GlTextures textures;
        Result<Picture> icon;
    };
    explicit Window(Opening opening);
    ~Window();

    // Before all others, also if it was put away.
    void Raise();
    // How long a frame lasts at least. That is a little less than the game asks for: the display's own pace
    // does the rest where there is one.
    static std::chrono::microseconds ShortestFrame();

private:
    // The first step of a frame: shows what the last one drew, and hears what the player did.
    void Begin();
    void Draw();
    void Take(const SDL_Event& event);
    void FitScreen();
    Vec2 PixelAt(float x, float y) const;
    int PointerOf(std::int64_t finger);

    GlContext context;
    GlRenderer renderer;
    DrawList next, shown;
    bool isStale = true;
    bool isDrawn = false;  // and waits to be shown
    std::chrono::steady_clock::time_point lastFrame;
    std::vector<std::int64_t> fingers;  // those on the screen, each in a place of its own
};

}  // namespace Engine
