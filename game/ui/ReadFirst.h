#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/PointerEvents.h"

namespace Game {

// On a button that costs something at once, or on a dialog in which every button does. Whoever taps or swipes
// on while it comes up hasn't read it yet: it takes no touches before it has stood there for a moment.
class ReadFirst : public Engine::Component, public Engine::DragHandler {
public:
    static auto Fields() { return Engine::Members<&ReadFirst::again, &ReadFirst::onlyUncovered>(); }
    static constexpr float readingTime = 0.8f;

    void WhenCreated() override;
    void WhenEnabled() override;

    bool OnTouch(const Engine::PointerEvent& touch) override;
    bool WantsDrag(Engine::Vec2) const override { return false; }
    void OnBeginDrag(const Engine::PointerEvent&) override {}
    void OnEndDrag(const Engine::PointerEvent&) override {}

private:
    Engine::Routine LetRead(float seconds = readingTime);

    // After each touch, as that changes what it says.
    bool again = false;
    // It may be pressed as soon as its dialog stands. Only whoever taps on where another one has just closed
    // above it doesn't press it.
    bool onlyUncovered = false;
    bool isRead = false;
};

}  // namespace Game
