#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Clock.h"
#include "engine/core/Math.h"
#include "engine/core/Name.h"
#include "engine/core/Service.h"

namespace Engine {

enum class PointerButton { Primary, Secondary, Middle };

// A finger on the screen, or the mouse.
struct Pointer {
    enum class Phase {
        Hovering,  // the mouse, with no button down
        Began,
        Moved,
        Resting,
        Ended,
        Cancelled,  // taken away by the system: what it began must not happen
    };

    int id = 0;
    Phase phase = Phase::Hovering;
    PointerButton button = PointerButton::Primary;
    Vec2 position;  // in pixels, y up
    // Whether it went down on an element of the interface. Known from the update phase on.
    bool onInterface = false;

    bool IsDown() const { return phase == Phase::Began || phase == Phase::Moved || phase == Phase::Resting; }
};

// What the player does with fingers, mouse and keys. A window, a test or a tool tells it as it comes; the
// game sees it frame by frame. A press and its release never fall into one frame, however quick they were, so
// nobody who looks once a frame can miss them.
class Input : public Service<Input> {
public:
    // Its number as a pointer; fingers have any other.
    static constexpr int mouse = 0;
    // The device's own way back; on a keyboard, Escape.
    static constexpr const char* backKey = "Back";

    // --- Told from outside

    void Press(int pointer, Vec2 at, PointerButton button = PointerButton::Primary);
    void Move(int pointer, Vec2 to);
    void Release(int pointer, Vec2 at);
    void Cancel(int pointer);
    // In notches, away from the player is positive.
    void TurnWheel(float notches) { comingWheel += notches; }
    // Letters as the keyboard puts them together, in UTF-8.
    void Type(std::string_view text) { comingStrokes.push_back({{}, std::string(text)}); }
    // Keys that write nothing: "Back", "Return", "Backspace", "Delete", "Left", "Right", "Up", "Down",
    // "Home", "End", "Tab".
    void PressKey(Name key) { comingStrokes.push_back({key, {}}); }

    // --- As it is in this frame

    const std::vector<Pointer>& Pointers() const { return pointers; }
    // The one that counts where only one can: the mouse, or the finger that came first.
    const Pointer& Primary() const { return primary; }

    bool PressBegan() const { return Began(false); }
    // On the scene itself, not on an element of the interface. Asked from the update phase on.
    bool PressBeganBesideInterface() const { return Began(true); }

    float Wheel() const { return wheel; }
    // Keys and letters in the order in which they came; one of the two is empty.
    struct Stroke {
        Name key;
        std::string text;
    };
    const std::vector<Stroke>& Strokes() const { return strokes; }

    // The step of the frame's time phase.
    void BeginFrame();

private:
    friend class PointerDispatcher;

    struct News {
        int pointer;
        Pointer::Phase phase;
        PointerButton button;
        Vec2 position;
        std::optional<nanoseconds> waitsSince = {};
    };

    bool Began(bool besideInterface) const;
    Pointer* Find(int id);
    bool TakeUp(const News& news);
    void MarkOnInterface(int pointer);

    std::vector<Pointer> pointers;
    Pointer primary;
    std::vector<Stroke> strokes, comingStrokes;
    std::vector<News> coming;
    float wheel = 0, comingWheel = 0;
};

}  // namespace Engine
