#pragma once

#include "engine/scene/Looks.h"
#include "engine/ui/UiPart.h"

namespace Engine {

// Something that a canvas shows within its object's rectangle.
class Graphic : public UiPart, public HasColor {
public:
    static auto Fields() { return Members<&Graphic::takesHits>(); }

    // Whether it keeps pointers off what lies behind it. Buttons and other controls do so anyway.
    bool takesHits = false;

    bool IsHit(Vec2 point) const override { return takesHits && GetRect().LocalRect().Contains(point); }
};

}  // namespace Engine
