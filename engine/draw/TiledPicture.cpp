/*
 * Draws its picture once per cell of a grid centred on the object's origin, from the bottom row
 * up; without a name it draws nothing.
 */
#include "engine/draw/TiledPicture.h"

#include "engine/draw/Sprites.h"

namespace Engine {

void TiledPicture::Draw(DrawList& list) const {
    if (sprite.Empty()) return;
    const Sprite& picture = Sprites::Current().Get(sprite);
    const Vec2 size = picture.size / Sprite::perWorldUnit;
    const Placement& place = Object().WorldPlacement();
    for (int row = 0; row < rows; ++row) {
        for (int column = 0; column < columns; ++column) {
            // With 3 columns the left edges stand at -1.5, -0.5 and 0.5 picture widths.
            const float left = static_cast<float>(column) - static_cast<float>(columns) / 2;
            const float bottom = static_cast<float>(row) - static_cast<float>(rows) / 2;
            list.AddPicture(place, {left * size.x, bottom * size.y, size.x, size.y}, picture, {});
        }
    }
}

}  // namespace Engine
