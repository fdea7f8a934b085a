/*
 * Fills a rectangle with a repeated sprite, with one AddPicture for each tile that shows, cut
 * where the edges run through it.
 */
#include "engine/ui/RawImage.h"

#include <algorithm>
#include <cmath>

namespace Engine {

void RawImage::Draw(const Brush& brush) const {
    if (texture.Empty() || scale.x <= 0 || scale.y <= 0) return;
    const Sprite& picture = Sprites::Current().Get(texture);
    const Ink ink{color.WithAlpha(color.a * brush.opacity)};
    const Rect area = GetRect().LocalRect();
    // With an offset of 0.25 and a scale of 2, end is 2.25 and a tile takes half the width:
    // columns 0, 1 and 2 are drawn, the first from 0.25 on, the last up to 0.25.
    const Vec2 size{area.width / scale.x, area.height / scale.y}, end = offset + scale;
    for (float row = std::floor(offset.y); row < end.y; ++row) {
        for (float column = std::floor(offset.x); column < end.x; ++column) {
            const Vec2 corner{column, row}, place = Vec2{area.x, area.y} + (corner - offset) * size;
            const Vec2 from{std::max(0.0f, offset.x - column), std::max(0.0f, offset.y - row)};
            const Vec2 to{std::min(1.0f, end.x - column), std::min(1.0f, end.y - row)};
            brush.list.AddPicture(Object().WorldPlacement(), {place.x, place.y, size.x, size.y},
                                  picture.Cut(from, to), ink);
        }
    }
}

}  // namespace Engine
