/*
 * Draws one picture about its pivot, either through a material or straight into the list under its
 * own mask, and reckons the area that it covers.
 */
#include "engine/draw/SpriteRenderer.h"

namespace Engine {

Rect SpriteRenderer::Bounds() const {
    if (sprite.Empty()) return {};
    const Sprite& picture = Sprites::Current().Get(sprite);
    const Vec2 covered = size.value_or(picture.size / Sprite::perWorldUnit);
    // The pivot lies at the object's place. Covering 2 by 1 with a pivot of 0.5, 0 gives -1, 0, 2,
    // 1; flipX then makes it 1, 0, -2, 1.
    return {-picture.pivot.x * covered.x, -picture.pivot.y * covered.y, covered.x, covered.y};
}

void SpriteRenderer::Draw(DrawList& list) const {
    if (sprite.Empty()) return;
    if (material) return material->Draw(list, [&] { DrawPicture(list); });
    // Put back at the end, so that what is drawn next keeps the mask it had.
    const DrawList::Mask around = list.CurrentMask();
    if (mask.mode != DrawList::Mask::Mode::None) list.SetMask(mask);
    DrawPicture(list);
    list.SetMask(around);
}

void SpriteRenderer::DrawPicture(DrawList& list) const {
    const Sprite& picture = Sprites::Current().Get(sprite);
    Rect area = Bounds();
    // Mirrored about the pivot.
    if (flipX) area = {-area.x, area.y, -area.width, area.height};
    if (flipY) area = {area.x, -area.y, area.width, -area.height};
    const Placement& place = Object().WorldPlacement();
    if (size) {
        list.AddSliced(place, area, picture, {color, additive}, 1 / Sprite::perWorldUnit);
    } else {
        list.AddPicture(place, area, picture, {color, additive});
    }
}

}  // namespace Engine
