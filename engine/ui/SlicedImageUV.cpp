/*
 * Multiplies the colours of vertices by a blend that depends on their height in the object's
 * rectangle.
 */
#include "engine/ui/SlicedImageUV.h"

namespace Engine {

void SlicedImageUV::ModifyMesh(std::span<DrawList::Vertex> vertices, const Brush& brush) const {
    const Rect r = GetRect().LocalRect();
    // The vertices have the view and the placement applied already; undoing both makes their
    // height comparable with the rectangle.
    const Placement fromScreen = (brush.list.View() * Object().WorldPlacement()).Inverse();
    for (DrawList::Vertex& vertex : vertices) {
        const Vec2 place = fromScreen.Point({vertex.x, vertex.y}).Flat();
        const Color tint = Mix(lower, upper, Clamp01((place.y - r.y) / r.height));
        const float parts[] = {tint.r, tint.g, tint.b, tint.a};
        // The half rounds, as the cast cuts: 255 * 0.5 = 127.5 becomes 128.
        for (std::size_t i = 0; i < vertex.color.size(); ++i)
            vertex.color[i] =
                static_cast<std::uint8_t>(static_cast<float>(vertex.color[i]) * parts[i] + 0.5f);
    }
}

}  // namespace Engine
