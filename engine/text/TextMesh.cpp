/*
 * Keeps the layout of a text until its words or its colour change, and makes it anew when it is
 * next asked for. The letters are set opaque; Draw brings in the opacity, so a fade needs no new
 * layout.
 */
#include "engine/text/TextMesh.h"

namespace Engine {

void TextMesh::SetText(const std::string& newText) {
    if (text == newText) return;
    text = newText;
    layout.reset();
}

void TextMesh::SetColor(Color color) {
    // A fade alone moves no letter.
    if (color.WithAlpha(1) != style.color.WithAlpha(1)) layout.reset();
    style.color = color;
}

TextLayout& TextMesh::Layout() const {
    if (!layout) {
        TextStyle opaque = style;
        opaque.color.a = 1;
        const Vec2 room = box * Sprite::perWorldUnit;
        // The room is centred on the object's origin.
        layout.emplace(text, opaque, Rect{-room.x / 2, -room.y / 2, room.x, room.y});
    }
    return *layout;
}

void TextMesh::Draw(DrawList& list) const {
    constexpr float scale = 1 / Sprite::perWorldUnit;
    Placement place = Object().WorldPlacement();
    place.right = place.right * scale;
    place.up = place.up * scale;
    Layout().Draw(list, place, Color{}.WithAlpha(style.color.a));
}

}  // namespace Engine
