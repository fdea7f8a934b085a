/*
 * Joins SDL's window to the frame loop. Opening starts the window and lets pictures be read while
 * it comes up; Window then takes over the context and adds two steps to the frame. Draw fills a
 * list from the stage and renders it only if it differs from the one last shown. Begin, in the
 * next frame, presents that, keeps the pace and passes SDL's events through Take to Input and
 * AppState. The flag isDrawn links the two: Draw sets it and Begin clears it.
 */
#include "engine/app/Window.h"

#include <SDL.h>

#include <algorithm>
#include <thread>
#include <utility>

#include "engine/core/Journal.h"
#include "engine/draw/Stage.h"
#include "engine/frame/AppState.h"
#include "engine/frame/FrameLoop.h"
#include "engine/frame/Outside.h"
#include "engine/frame/Screen.h"
#include "engine/scene/World.h"
#include "engine/storage/Content.h"
#include "engine/ui/Input.h"
#include "engine/ui/Interface.h"

namespace Engine {
namespace {

// The frame loop knows Begin and Draw by this name, with which the destructor takes them out.
constexpr const char* windowStep = "window";
constexpr std::int64_t noFinger = -1;

// Keys that write nothing, by the names that the game knows them by.
constexpr std::pair<int, const char*> keys[] = {
    {SDLK_ESCAPE, Input::backKey},
    {SDLK_AC_BACK, Input::backKey},
    {SDLK_RETURN, "Return"},
    {SDLK_KP_ENTER, "Return"},
    {SDLK_BACKSPACE, "Backspace"},
    {SDLK_DELETE, "Delete"},
    {SDLK_LEFT, "Left"},
    {SDLK_RIGHT, "Right"},
    {SDLK_UP, "Up"},
    {SDLK_DOWN, "Down"},
    {SDLK_HOME, "Home"},
    {SDLK_END, "End"},
    {SDLK_TAB, "Tab"},
    {SDLK_F1, "F1"},
};

PointerButton ButtonOf(int button) {
    return button == SDL_BUTTON_RIGHT    ? PointerButton::Secondary
           : button == SDL_BUTTON_MIDDLE ? PointerButton::Middle
                                         : PointerButton::Primary;
}

Result<Picture> ReadIcon() {
    const auto file = Content::Current().Find("logo", {".png"});
    return file ? Picture::Read(*file) : MakeError("there is no logo.png");
}

void SetIcon(SDL_Window* window, Result<Picture> icon) {
    if (!icon) return LogError("The window has no icon: " + Describe(icon.error()));
    // The surface only borrows the pixels, so the icon must outlive it. SDL copies the surface for
    // the window, which is why both may go afterwards. A row is 4 bytes a pixel: 256 bytes for a
    // width of 64.
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(icon->pixels.data(), icon->width, icon->height,
                                                              32, icon->width * 4, SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(window, surface);
    SDL_FreeSurface(surface);
}

}  // namespace

Window::Opening::Opening(const std::string& title, Vec2 size)
    : context(GlContext::Window(title, size)),
      icon(ReadIcon()) {
    Screen::Current().isSeen = false;
}

// Needs no renderer yet: the textures read here are handed to it when the Window is made.
void Window::Opening::Read(std::initializer_list<const char*> sprites) {
    for (const char* sprite : sprites) Sprites::Current().Expect(Name(sprite));
    textures.ReadExpected();
}

bool Window::Opening::IsUnderWay() const {
    // Waits up to a millisecond, so that a loop around it doesn't spin. A deferred opening reports
    // deferred, not timeout, and so counts as not under way; such a loop would otherwise never
    // end, as only Take starts it.
    return context.wait_for(std::chrono::milliseconds(1)) == std::future_status::timeout;
}

Window::Window(Opening opening)
    : context(GlContext::Take(std::move(opening.context))),
      renderer(std::move(opening.textures)) {
    SDL_SetWindowMinimumSize(context.Sdl(), 270, 360);
    // Applies to the current context, so it has to follow Take. Swaps then wait for the display.
    SDL_GL_SetSwapInterval(1);
    SetIcon(context.Sdl(), std::move(opening.icon));
    FitScreen();

    FrameLoop& frame = FrameLoop::Current();
    frame.AddBefore("clock", {windowStep, [this] { Begin(); }, {}});
    frame.Add(Phase::draw, windowStep, [this] { Draw(); });

    Outside::Current().browser = [](const std::string& address) {
        if (SDL_OpenURL(address.c_str()) != 0) LogWarning(std::string("No browser: ") + SDL_GetError());
    };
    Outside::Current().clipboard = [](const std::string& text) { SDL_SetClipboardText(text.c_str()); };
    Outside::Current().minimize = [this] { SDL_MinimizeWindow(context.Sdl()); };
    Outside::Current().raise = [this] { Raise(); };
}

Window::~Window() {
    FrameLoop::Current().Remove(windowStep);
    // These functions outlive the window unless they are cleared, and two of the four hold its
    // address.
    Outside::Current().browser = Outside::Current().clipboard = nullptr;
    Outside::Current().minimize = Outside::Current().raise = nullptr;
}

void Window::Raise() {
    SDL_RestoreWindow(context.Sdl());
    SDL_RaiseWindow(context.Sdl());
}

std::chrono::microseconds Window::ShortestFrame() {
    // Slightly shorter than a frame, so that the sleep ends before the display is due: at 60
    // frames a second 15,500 microseconds instead of 16,667. A rate of zero or less is taken as 1,
    // which keeps the division valid.
    return std::chrono::microseconds(930'000 / std::max(Screen::Current().targetFrameRate, 1));
}

void Window::Begin() {
    // Waits for the display.
    if (std::exchange(isDrawn, false)) {
        // Only a frame that was drawn may be swapped in, as the back buffer's content is undefined
        // after a swap.
        context.Present();
        Screen::Current().isSeen = true;
    }
    // Changing scenes goes on without a pause between frames.
    if (!World::Current().IsChangingScenes()) std::this_thread::sleep_until(lastFrame + ShortestFrame());

    SDL_Event event;
    // The frame that heard of it has ended, with all that it had to save.
    AppState& app = AppState::Current();
    while (app.IsPaused() && !app.IsQuitting()) {
        // Stays here while the game is put away. Each event is taken, as one of them may end the
        // pause or quit; a second without any raises everySecondAway instead.
        SDL_WaitEventTimeout(&event, 1000) ? Take(event) : app.everySecondAway();
    }
    while (SDL_PollEvent(&event)) Take(event);
    // Keys on the screen would hide half the game.
    const bool isTyping = Interface::Current().IsTyping();
    // Switches only when the wish and SDL's state differ, not in each frame. Without a screen
    // keyboard, text input stays as it is.
    if (SDL_HasScreenKeyboardSupport() && isTyping != static_cast<bool>(SDL_IsTextInputActive()))
        isTyping ? SDL_StartTextInput() : SDL_StopTextInput();
    // Taken after all waiting, so the next frame's sleep is measured from here and not from before
    // a pause.
    lastFrame = std::chrono::steady_clock::now();
}

void Window::Draw() {
    // What is about to go isn't drawn once more.
    if (World::Current().IsChangingScenes()) return;
    next.Begin(Screen::Current().Size());
    Stage::Current().Draw(next);
    // A picture that stands still is drawn once.
    if (!isStale && next == shown) return;
    renderer.Draw(next);
    isDrawn = true;
    // The list just drawn becomes the one to compare with; the old one is filled anew by the next
    // Draw.
    std::swap(next, shown);
    isStale = false;
}

// --- What the player does

void Window::Take(const SDL_Event& event) {
    Input& input = Input::Current();
    AppState& app = AppState::Current();
    switch (event.type) {
        case SDL_QUIT: app.Quit(); break;
        case SDL_APP_LOWMEMORY: app.WarnOfLowMemory(); break;
        case SDL_APP_DIDENTERBACKGROUND: app.SetPaused(true); break;
        case SDL_APP_DIDENTERFOREGROUND: app.SetPaused(false); break;
        case SDL_WINDOWEVENT:
            switch (event.window.event) {
                case SDL_WINDOWEVENT_SIZE_CHANGED: FitScreen(); break;
                // The window's content may be lost, so the next Draw must render even an unchanged
                // list.
                case SDL_WINDOWEVENT_EXPOSED: isStale = true; break;
                case SDL_WINDOWEVENT_FOCUS_GAINED: app.SetFocus(true); break;
                case SDL_WINDOWEVENT_FOCUS_LOST: app.SetFocus(false); break;
                // From here on Begin holds the loop until an event ends the pause.
                case SDL_WINDOWEVENT_MINIMIZED: app.SetPaused(true); break;
                case SDL_WINDOWEVENT_RESTORED: app.SetPaused(false); break;
            }
            break;

        case SDL_MOUSEBUTTONDOWN:
            input.Press(Input::mouse,
                        PixelAt(static_cast<float>(event.button.x), static_cast<float>(event.button.y)),
                        ButtonOf(event.button.button));
            break;
        case SDL_MOUSEBUTTONUP:
            input.Release(Input::mouse,
                          PixelAt(static_cast<float>(event.button.x), static_cast<float>(event.button.y)));
            break;
        case SDL_MOUSEMOTION:
            input.Move(Input::mouse,
                       PixelAt(static_cast<float>(event.motion.x), static_cast<float>(event.motion.y)));
            break;
        case SDL_MOUSEWHEEL: input.TurnWheel(event.wheel.preciseY); break;

        case SDL_FINGERDOWN:
        case SDL_FINGERMOTION:
        case SDL_FINGERUP: {
            const Vec2 size = Screen::Current().Size();
            // SDL gives fingers as shares of the window from its top left, while the game counts
            // upwards: 0.25 on a screen 1920 high becomes 1440.
            const Vec2 at{event.tfinger.x * size.x, (1 - event.tfinger.y) * size.y};
            const int pointer = PointerOf(event.tfinger.fingerId);
            if (event.type == SDL_FINGERDOWN) input.Press(pointer, at);
            if (event.type == SDL_FINGERMOTION) input.Move(pointer, at);
            if (event.type == SDL_FINGERUP) {
                input.Release(pointer, at);
                // Freed only after Release has used the number. The slot is emptied, not erased,
                // so that other fingers keep their numbers.
                fingers[pointer - 1] = noFinger;
            }
            break;
        }

        case SDL_TEXTINPUT: input.Type(event.text.text); break;
        case SDL_KEYDOWN: {
            const auto key =
                std::ranges::find(keys, event.key.keysym.sym, &std::pair<int, const char*>::first);
            if (key != std::end(keys)) input.PressKey(key->second);
            // Named keys were passed on before this, so Left still arrives while Ctrl is held.
            // Only the two shortcuts below need Ctrl.
            if ((event.key.keysym.mod & KMOD_CTRL) == 0) break;
            if (event.key.keysym.sym == SDLK_a) input.PressKey("SelectAll");
            if (event.key.keysym.sym == SDLK_c) input.PressKey("Copy");
            break;
        }
    }
}

// The system numbers fingers as it likes; the game counts them from 1, as the mouse is 0.
int Window::PointerOf(std::int64_t finger) {
    // A finger that is already down keeps its slot; a new one takes the first empty slot, or a
    // further one at the end. With slots 7 and -1, finger 9 goes into the second and becomes
    // pointer 2.
    auto place = std::ranges::find(fingers, finger);
    if (place == fingers.end()) place = std::ranges::find(fingers, noFinger);
    if (place == fingers.end()) place = fingers.insert(place, noFinger);
    *place = finger;
    return static_cast<int>(place - fingers.begin()) + 1;
}

Vec2 Window::PixelAt(float x, float y) const {
    int width = 1, height = 1;
    SDL_GetWindowSize(context.Sdl(), &width, &height);
    const Vec2 size = Screen::Current().Size();
    // The mouse comes in the window's units, which may be coarser than pixels, and from the top.
    // In a 400x800 window with a screen of 800x1600, the point 100, 200 becomes 200, 1200.
    return {x * size.x / static_cast<float>(width), size.y - y * size.y / static_cast<float>(height)};
}

void Window::FitScreen() {
    const Vec2 size = context.Size();
    // Minimised windows may have none.
    if (size.x >= 1 && size.y >= 1) Screen::Current().Resize(size);
}

}  // namespace Engine
