#pragma once

#include "engine/ui/UiPart.h"

namespace Engine {

// Gives every corner that its object's pictures are drawn with a place across the whole rectangle, whatever
// pieces they are stretched in, and tints them by it: from the lower edge to the upper one.
class SlicedImageUV : public UiPart {
public:
    static auto Fields() { return Members<&SlicedImageUV::lower, &SlicedImageUV::upper>(); }

    Color lower, upper;

    void ModifyMesh(std::span<DrawList::Vertex> vertices, const Brush& brush) const override;
};

}  // namespace Engine
