#pragma once

#include "engine/core/Math.h"
#include "engine/data/Json.h"

namespace Engine {

// A place within a rectangle, in shares of its size from the lower left. In data [x, y], or a name: "center",
// "top", "bottom", "left", "right", "top left", "top right", "bottom left", "bottom right".
struct Spot : Vec2 {
    constexpr Spot() : Vec2{0.5f, 0.5f} {}
    constexpr Spot(Vec2 share) : Vec2(share) {}
    constexpr Spot(float x, float y) : Vec2{x, y} {}

    static constexpr Spot Center() { return {}; }
};
void ReadFrom(const Json& json, Spot& spot);

// Room along the four edges of a rectangle. In data [left, top, right, bottom], or one number for all.
struct Insets {
    float left = 0, top = 0, right = 0, bottom = 0;

    constexpr Vec2 Size() const { return {left + right, top + bottom}; }
    constexpr Rect Within(Rect outer) const {
        return {outer.x + left, outer.y + bottom, outer.width - left - right, outer.height - top - bottom};
    }
    constexpr Rect Around(Rect inner) const {
        return {inner.x - left, inner.y - bottom, inner.width + left + right, inner.height + top + bottom};
    }
    friend constexpr bool operator==(const Insets&, const Insets&) = default;
};
void ReadFrom(const Json& json, Insets& insets);

}  // namespace Engine
