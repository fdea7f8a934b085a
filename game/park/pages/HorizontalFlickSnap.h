#pragma once

#include "engine/ui/PointerEvents.h"
#include "game/park/pages/ScrollerController.h"

namespace Game {

// Lets a finger pull the next page in, from wherever nothing else wants to be dragged that way. Who puts most
// of it back stays.
class HorizontalFlickSnap : public Engine::Component, public Engine::DragHandler {
public:
    static auto Fields() { return Engine::Members<&HorizontalFlickSnap::scroller>(); }

    bool WantsDrag(Engine::Vec2 way) const override;
    void OnBeginDrag(const Engine::PointerEvent& event) override;
    void OnDrag(const Engine::PointerEvent& event) override;
    void OnEndDrag(const Engine::PointerEvent& event) override;

private:
    // To the right, in pages.
    float WayOf(const Engine::PointerEvent& event) const;

    Engine::Handle<ScrollerController> scroller;
    float dragStart = 0;
    float farthest = 0;
};

}  // namespace Game
