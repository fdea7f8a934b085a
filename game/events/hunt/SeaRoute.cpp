#include "game/events/hunt/SeaRoute.h"

#include <algorithm>
#include <cmath>

namespace Game {

Engine::Vec2 SeaRoute::At(float way) const {
    const int last = static_cast<int>(ports.size()) - 2;
    const int leg = std::clamp(static_cast<int>(way), 0, last);
    const float share = std::clamp(way - static_cast<float>(leg), 0.0f, 1.0f);
    const Engine::Vec2 from = ports[leg], to = ports[leg + 1];
    const float side = leg % 2 == 0 ? bend : -bend;
    const Engine::Vec2 middle = (from + to) / 2 + Engine::Vec2(side, 0);
    const float left = 1 - share;
    return from * (left * left) + middle * (2 * left * share) + to * (share * share);
}

void SeaRoute::FirstFrame() {
    constexpr float distance = 44;
    const auto end = static_cast<float>(ports.size() - 1);
    Engine::Vec2 last = At(0);
    for (float way = 0; way < end; way += 0.01f) {
        const Engine::Vec2 place = At(way);
        if ((place - last).Length() < distance) continue;
        last = place;
        dot.Make(&Object()).GetRect().SetAnchoredPosition(place);
    }
}

}  // namespace Game
