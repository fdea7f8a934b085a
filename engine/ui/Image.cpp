/*
 * Draws a rectangle's picture, whole, cut along a line or as a sector around its middle. Draw goes
 * through the material if there is one, and DrawPicture then picks the way: plain without a
 * picture, sliced, cut or by sector. Shares from 0 to 1, counted from the lower left, describe the
 * parts until they are scaled to the area.
 */
#include "engine/ui/Image.h"

#include <cmath>

#include "engine/draw/DrawList.h"

namespace Engine {
namespace {

const Sprite& PictureNamed(Name name) { return Sprites::Current().Get(name); }

// One tile of a picture, as a picture of its own.
Sprite Tile(const Sprite& sprite, Rect window) {
    // Only the fraction counts, so a window at 1.25 or at -0.75 starts at 0.25.
    const Vec2 from{window.x - std::floor(window.x), window.y - std::floor(window.y)};
    Sprite tile = sprite.Cut(from, from + window.Size());
    tile.size = sprite.size * window.Size();
    // The trimmed part is measured from the picture's corner, so it moves along when the tile's
    // corner becomes the new origin.
    tile.trimmed.x -= from.x * sprite.size.x;
    tile.trimmed.y -= from.y * sprite.size.y;
    return tile;
}

Rect Part(Rect area, Vec2 from, Vec2 to) {
    const Vec2 size = (to - from) * area.Size();
    return {area.x + from.x * area.width, area.y + from.y * area.height, size.x, size.y};
}

// Where a ray from the middle of a square from 0 to 1 leaves it, at a share of the full turn from the top.
Vec2 EdgeAt(float turn, bool clockwise) {
    const float angle = turn * 2 * pi;
    const Vec2 way{clockwise ? std::sin(angle) : -std::sin(angle), std::cos(angle)};
    // Dividing by the longer side of the direction stretches it to the edge: an eighth of a turn
    // clockwise gives (1, 1), a quarter gives (1, 0.5).
    return Vec2{0.5f, 0.5f} + way * (0.5f / std::max(std::abs(way.x), std::abs(way.y)));
}

}  // namespace

void Image::SetSprite(Name newSprite) {
    if (sprite == newSprite) return;
    sprite = newSprite;
    ContentChanged();
}

// Measures the image's own picture, not the worn one, so a pressed look doesn't change the layout.
float Image::ContentWidth() const { return sprite.Empty() ? 0 : PictureNamed(sprite).size.x; }

float Image::ContentHeight(float width) const {
    if (sprite.Empty()) return 0;
    const Vec2 size = PictureNamed(sprite).size;
    // A picture of 200 by 100 is 150 high at a width of 300.
    return keepsShape ? size.y * width / size.x : size.y;
}

Rect Image::Area(const Sprite& picture) const {
    const Rect area = GetRect().LocalRect();
    if (!keepsShape) return area;
    // The smaller scale makes both sides fit: 200 by 100 in a square of 100 becomes 100 by 50,
    // with 25 left free above and below.
    const float scale = std::min(area.width / picture.size.x, area.height / picture.size.y);
    const Vec2 fitted = picture.size * scale, corner = area.Center() - fitted / 2;
    return {corner.x, corner.y, fitted.x, fitted.y};
}

void Image::Draw(const Brush& brush) const {
    if (!material) return DrawPicture(brush);
    material->Draw(brush.list, [&] { DrawPicture(brush); });
}

void Image::DrawPicture(const Brush& brush) const {
    Ink ink{color * wornTint, additive};
    ink.color.a *= brush.opacity;
    // A Whole image ignores the amount and shows even at 0.
    if (fill != Fill::Whole && amount <= 0) return;
    const Name shown = worn.Empty() ? sprite : worn;
    if (shown.Empty()) return DrawPlain(brush, ink);

    const Placement& place = Object().WorldPlacement();
    const bool isWhole = window == Rect{0, 0, 1, 1};
    // The reference keeps the temporary picture alive until the end of the function.
    const Sprite& picture = isWhole ? PictureNamed(shown) : Tile(PictureNamed(shown), window);
    const Rect area = Area(picture);
    if (fill == Fill::Whole || amount >= 1) {
        return brush.list.AddSliced(place, area, picture, ink, borderScale);
    }
    if (fill == Fill::Clockwise || fill == Fill::CounterClockwise) {
        return DrawSector(brush, area, picture, ink);
    }
    const auto [low, high] = FilledShare();
    if (!picture.IsSliced()) return brush.list.AddPicture(place, area, picture.Cut(low, high), ink);
    // A bar keeps its rounded ends, however short it is.
    brush.list.AddSliced(place, Part(area, low, high), picture, ink, borderScale);
}

void Image::DrawPlain(const Brush& brush, Ink ink) const {
    const Sprite& white = PictureNamed("ui/white");
    // All four corners take the same point of the white picture, so the ink alone gives the
    // colour.
    const Vec2 middle = white.OnPage({0.5f, 0.5f});
    const auto [low, high] = FilledShare();
    const Rect area = Part(GetRect().LocalRect(), low, high);
    brush.list.AddQuad(
        Object().WorldPlacement(),
        {Vec2{area.x, area.y}, {area.x, area.Top()}, {area.Right(), area.Top()}, {area.Right(), area.y}},
        {middle, middle, middle, middle}, white.page, ink);
}

std::pair<Vec2, Vec2> Image::FilledShare() const {
    switch (fill) {
        case Fill::FromLeft: return {{0, 0}, {amount, 1}};
        // An amount of 0.3 leaves the shares from 0.7 to 1.
        case Fill::FromRight: return {{1 - amount, 0}, {1, 1}};
        case Fill::FromBottom: return {{0, 0}, {1, amount}};
        case Fill::FromTop: return {{0, 1 - amount}, {1, 1}};
        default: return {{0, 0}, {1, 1}};
    }
}

void Image::DrawSector(const Brush& brush, Rect area, const Sprite& picture, Ink ink) const {
    const Vec2 scale{area.width / picture.size.x, area.height / picture.size.y};
    // The sector turns around the middle of the trimmed part, scaled from the picture's units to
    // the area's.
    const Vec2 corner = Vec2{area.x, area.y} + Vec2{picture.trimmed.x, picture.trimmed.y} * scale;
    const Vec2 size = picture.trimmed.Size() * scale;
    constexpr Vec2 middle{0.5f, 0.5f};
    const bool clockwise = fill == Fill::Clockwise;
    float from = 0;
    // Up to each corner of the picture in turn.
    for (const float end : {0.125f, 0.375f, 0.625f, 0.875f, 1.0f}) {
        const float to = std::min(end, amount);
        if (to <= from) return;
        // The middle stands twice, which makes the quad a triangle.
        const std::array shares{middle, EdgeAt(from, clockwise), EdgeAt(to, clockwise), middle};
        std::array<Vec2, 4> corners, texture;
        for (std::size_t i = 0; i < shares.size(); ++i) {
            corners[i] = corner + shares[i] * size;
            texture[i] = picture.OnPage(shares[i]);
        }
        brush.list.AddQuad(Object().WorldPlacement(), corners, texture, picture.page, ink);
        from = to;
    }
}

}  // namespace Engine
