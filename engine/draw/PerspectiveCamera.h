#pragma once

#include "engine/draw/Models.h"
#include "engine/draw/Stage.h"

namespace Engine {

// Looks at solid bodies from its object's place, along z, and shows them in an area of the screen: above what
// has a lower order, below what has a higher one.
class PerspectiveCamera : public Drawable {
public:
    static auto Fields() {
        return Drawable::Fields() +
               Members<&PerspectiveCamera::area, &PerspectiveCamera::fieldOfView, &PerspectiveCamera::nearest,
                       &PerspectiveCamera::farthest, &PerspectiveCamera::light>();
    }

    // In shares of the screen.
    Rect area{0, 0, 1, 1};
    // The angle that the screen's reference height takes up, in degrees. Other screens show more, never less.
    float fieldOfView = 40;
    float nearest = 0.05f, farthest = 100;
    Vec3 light{-0.4f, 1, -0.5f};

    struct Ray {
        Vec3 from, way;
    };
    // What lies under a pixel lies along this ray.
    Ray RayThrough(Vec2 pixel) const;
    // Where a point of the world is seen, if it lies ahead.
    Vec2 ToScreen(Vec3 world) const;

    void Draw(DrawList& list) const override;

private:
    Rect AreaOnScreen() const;
    Vec2 Reach() const;
};

}  // namespace Engine
