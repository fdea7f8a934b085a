#pragma once

#include <cmath>

#include "engine/ui/PointerEvents.h"
#include "engine/ui/Toggle.h"

namespace Game {

// Lets a finger slide the toggle beside it as well as press it: on to the right, off to the left.
class Slidable : public Engine::Component, public Engine::DragHandler {
public:
    bool WantsDrag(Engine::Vec2 way) const override { return std::abs(way.x) > std::abs(way.y); }
    void OnBeginDrag(const Engine::PointerEvent& event) override {
        auto* const toggle = Get<Engine::Toggle>();
        if (toggle->IsOn() != (event.position.x > event.pressPosition.x)) toggle->OnPointerClick(event);
    }
    void OnEndDrag(const Engine::PointerEvent&) override {}
};

}  // namespace Game
