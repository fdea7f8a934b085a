/*
 * Turns a sideways drag into a share of the screen's width, lets the pages follow it, and on
 * release settles on a neighbour or the same page.
 */
#include "game/park/pages/HorizontalFlickSnap.h"

#include <algorithm>
#include <cmath>

#include "engine/frame/Screen.h"

namespace Game {

bool HorizontalFlickSnap::WantsDrag(Engine::Vec2 way) const {
    return std::abs(way.x) > std::abs(way.y) && scroller->MayTurn();
}

float HorizontalFlickSnap::WayOf(const Engine::PointerEvent& event) const {
    return (event.position.x - dragStart) / Engine::Screen::Current().Size().x;
}

void HorizontalFlickSnap::OnBeginDrag(const Engine::PointerEvent& event) {
    dragStart = event.position.x;
    farthest = 0;
}

void HorizontalFlickSnap::OnDrag(const Engine::PointerEvent& event) {
    const float way = WayOf(event);
    farthest = std::max(farthest, std::abs(way));
    if (scroller->MayTurn()) scroller->Follow(way);
}

void HorizontalFlickSnap::OnEndDrag(const Engine::PointerEvent& event) {
    const float way = WayOf(event);
    // Pulled to 0.4 and let go at 0.15, it is below 0.2 and stays.
    const bool wasPutBack = std::abs(way) < farthest / 2;
    // What home shows may have come under the finger.
    const bool turns = !wasPutBack && scroller->MayTurn();
    // To the left leads to the next page, to the right to the one before. Show runs even without a
    // turn, to bring the pages back.
    const int next = scroller->Current() + (turns ? (way < 0) - (way > 0) : 0);
    scroller->Show(std::clamp(next, 0, static_cast<int>(scroller->Pages().size()) - 1));
}

}  // namespace Game
