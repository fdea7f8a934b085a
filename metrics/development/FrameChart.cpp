/*
 * Keeps the newest frames in a ring and draws them as stacked bars, the oldest at the left. Add
 * overwrites the entry at next and moves on; Draw starts reading at that same index and changes
 * nothing.
 */
#include "metrics/development/FrameChart.h"

#include <algorithm>

#include "engine/frame/Screen.h"

namespace Vuderaz::Graphics {

void FrameChart::Add(const FrameTimes& frame) {
    frames[next] = frame;
    next = (next + 1) % frames.size();
}

void FrameChart::Draw(const Engine::Brush& brush) const {
    using Engine::Vec2;
    const Engine::Rect area = GetRect().LocalRect();
    const Engine::Sprite& white = Engine::Sprites::Current().Get("ui/white");
    const Vec2 middle = white.OnPage({0.5f, 0.5f});
    const auto box = [&](float left, float right, float bottom, float top, Engine::Color color) {
        top = std::min(top, area.Top());
        // Written as a negation so that a top that is not a number is dropped too, along with
        // boxes that begin above the chart.
        if (!(top > bottom)) return;
        color.a *= brush.opacity;
        brush.list.AddQuad(Object().WorldPlacement(),
                           {Vec2{left, bottom}, {left, top}, {right, top}, {right, bottom}},
                           {middle, middle, middle, middle}, white.page, {color});
    };
    const float width = area.width / static_cast<float>(frames.size());
    const float second = area.height / longest;
    for (std::size_t i = 0; i < frames.size(); ++i) {
        // In a full ring next points at the oldest frame: when it is 5, bar 0 shows entry 5 and
        // the last bar entry 4.
        const FrameTimes& frame = frames[(next + i) % frames.size()];
        const float left = area.x + width * static_cast<float>(i);
        float bottom = area.y;
        for (const auto& [seconds, color] :
             {std::pair(frame.update, update), {frame.render, render}, {frame.other, other}}) {
            const float top = bottom + static_cast<float>(seconds) * second;
            box(left, left + width, bottom, top, color);
            bottom = top;
        }
    }
    const float line = area.y + second / static_cast<float>(Engine::Screen::Current().targetFrameRate);
    box(area.x, area.Right(), line, line + 2, limit);
}

}  // namespace Vuderaz::Graphics
