#pragma once

#include "engine/core/Math.h"
#include "engine/ui/Input.h"

namespace Engine {

// What a pointer did on an element, in pixels.
struct PointerEvent {
    int pointer = Input::mouse;
    PointerButton button = PointerButton::Primary;
    Vec2 position, pressPosition;
    Vec2 moved;  // since the last event
};

// Components take part in what pointers do by implementing these. An event goes to the topmost object that
// takes hits or, when no component there wants it, to the nearest one above it in the tree that does.

class HoverHandler {
public:
    virtual ~HoverHandler() = default;
    // A finger enters as it comes down and leaves as it is lifted.
    virtual void OnPointerEnter(const PointerEvent&) = 0;
    virtual void OnPointerExit(const PointerEvent&) = 0;
};

class PressHandler {
public:
    virtual ~PressHandler() = default;
    virtual void OnPointerDown(const PointerEvent&) = 0;
    // Comes for every OnPointerDown, wherever the pointer is lifted, or when its press has become a drag.
    virtual void OnPointerUp(const PointerEvent&) = 0;
};

class ClickHandler {
public:
    virtual ~ClickHandler() = default;
    // Pressed and lifted on the same object, and nothing dragged meanwhile.
    virtual void OnPointerClick(const PointerEvent&) = 0;
};

class DragHandler {
public:
    virtual ~DragHandler() = default;
    // A pointer came down on it or on something that it holds, and may begin to drag. True when that was
    // meant for it alone: nothing is pressed then.
    virtual bool OnTouch(const PointerEvent&) { return false; }
    // Whether a drag that begins in this direction is meant for it; else it goes to the next one above.
    virtual bool WantsDrag(Vec2) const { return true; }
    // Comes again, with no end in between, when another finger takes over.
    virtual void OnBeginDrag(const PointerEvent&) = 0;
    virtual void OnDrag(const PointerEvent&) {}
    virtual void OnEndDrag(const PointerEvent&) = 0;
};

class WheelHandler {
public:
    virtual ~WheelHandler() = default;
    virtual void OnWheel(const PointerEvent&, float notches) = 0;
};

// Gets what is typed while it has the focus, which it takes with `Interface::SetFocus`.
class KeyHandler {
public:
    virtual ~KeyHandler() = default;
    virtual void OnStroke(const Input::Stroke&) = 0;
    virtual void WhenFocused() {}
    // Something else took the focus, or a press went elsewhere.
    virtual void WhenFocusLost() {}
};

}  // namespace Engine
