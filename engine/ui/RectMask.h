#pragma once

#include "engine/ui/UiPart.h"

namespace Engine {

// Cuts off what lies below its object at the edges of its rectangle, for eyes and fingers. Edges stay level
// with the screen's, so the rectangle shouldn't turn.
class RectMask : public UiPart {
public:
    static auto Fields() { return Members<&RectMask::margin>(); }

    // How far beyond the rectangle things may be seen: shadows, badges.
    Insets margin;

    std::optional<Rect> Window() const override { return margin.Around(GetRect().LocalRect()); }
};

}  // namespace Engine
