#pragma once

#include <vector>

#include "engine/core/Name.h"
#include "engine/ui/Graphic.h"

namespace Engine {

// Darkens its rectangle but for some windows, through which the player sees and touches what lies behind.
class Spotlight : public Graphic {
public:
    static auto Fields() {
        using Self = Spotlight;
        return Graphic::Fields() + Members<&Self::color, &Self::shape, &Self::borderScale>();
    }
    Spotlight() { takesHits = true; }

    // In the object's own space. Where they touch, they join.
    void SetWindows(std::vector<Rect> areas) { windows = std::move(areas); }
    const std::vector<Rect>& Windows() const { return windows; }
    // The same for areas of the world.
    void LookAt(const std::vector<Rect>& areas);

    Color GetColor() const override { return color; }
    void SetColor(Color newColor) override { color = newColor; }

    bool IsHit(Vec2 point) const override;
    void Draw(const Brush& brush) const override;

private:
    void DrawWindows(const Brush& brush) const;

    Color color{0, 0, 0, 0.66f};
    Name shape;  // of a window: a picture that stretches
    float borderScale = 1;
    std::vector<Rect> windows;
};

}  // namespace Engine
