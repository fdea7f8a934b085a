#include "engine/ui/Spotlight.h"

#include <algorithm>

namespace Engine {

void Spotlight::LookAt(const std::vector<Rect>& areas) {
    const Placement toOwn = Object().WorldPlacement().Inverse();
    windows.clear();
    for (const Rect& area : areas) {
        const Vec3 low = toOwn.Point({area.x, area.y}), high = toOwn.Point({area.Right(), area.Top()});
        windows.push_back({low.x, low.y, high.x - low.x, high.y - low.y});
    }
}

bool Spotlight::IsHit(Vec2 point) const {
    return Graphic::IsHit(point) &&
           std::ranges::none_of(windows, [&](const Rect& window) { return window.Contains(point); });
}

void Spotlight::DrawWindows(const Brush& brush) const {
    const Sprite& picture = Sprites::Current().Get(shape);
    // Seen by nobody: only its shape counts.
    const Ink unseen{Color{1, 1, 1, 0}};
    for (const Rect& window : windows)
        brush.list.AddSliced(Object().WorldPlacement(), window, picture, unseen, borderScale);
}

void Spotlight::Draw(const Brush& brush) const {
    using Mode = DrawList::Mask::Mode;
    constexpr std::uint8_t layer = 64;
    const DrawList::Mask before = brush.list.CurrentMask();
    if (!windows.empty()) {
        brush.list.SetMask({Mode::Apply, layer});
        DrawWindows(brush);
        brush.list.SetMask({Mode::Outside, layer});
    }
    const Sprite& white = Sprites::Current().Get("ui/white");
    const Vec2 middle = white.OnPage({0.5f, 0.5f});
    const Rect area = GetRect().LocalRect();
    brush.list.AddQuad(
        Object().WorldPlacement(),
        {Vec2{area.x, area.y}, {area.x, area.Top()}, {area.Right(), area.Top()}, {area.Right(), area.y}},
        {middle, middle, middle, middle}, white.page, {color.WithAlpha(color.a * brush.opacity)});
    if (!windows.empty()) {
        brush.list.SetMask({Mode::Erase, layer});
        DrawWindows(brush);
    }
    brush.list.SetMask(before);
}

}  // namespace Engine
