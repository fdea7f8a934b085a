/*
 * Gathers a frame as quads in screen pixels, cut into batches wherever clip, mask or group
 * changes. Begin comes first, since it lays the screen down as the lowest clip and as group 0, on
 * which the other calls rely. Pictures and quads are carried to the screen by ToScreen, coloured
 * by Look and stored by Add, which drops what lies outside the clip. A group collects what is
 * drawn until it ends, and then becomes a shape of its own on the group around it.
 */
#include "engine/draw/DrawList.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/core/Journal.h"

namespace Engine {
namespace {

// Adding a half before the fraction is cut off rounds to the nearest: 0.5 gives 128.
std::uint8_t Byte(float share) { return static_cast<std::uint8_t>(Clamp01(share) * 255 + 0.5f); }

Rect Common(Rect a, Rect b) {
    const float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
    // Rectangles that don't meet give a width or height of 0, not a negative one.
    return {x, y, std::max(0.0f, std::min(a.Right(), b.Right()) - x),
            std::max(0.0f, std::min(a.Top(), b.Top()) - y)};
}

// Where a stretched picture's lines stand along one axis: its ends and the inner ends of its borders.
struct Stops {
    std::array<float, 4> place;    // in the area
    std::array<float, 4> texture;  // on the page

    Stops(float from, float length, float size, float before, float after, float borderScale,
          float trimmedFrom, float trimmedLength, float textureFrom, float textureLength) {
        // A mirrored area is worked out with a positive length, and the direction is put back in
        // at the end.
        const float direction = length < 0 ? -1.0f : 1.0f;
        length *= direction;
        // Borders that don't fit share what room there is.
        if (const float borders = (before + after) * borderScale; borders > length)
            borderScale *= length / borders;
        const float trimmedTo = trimmedFrom + trimmedLength;
        // The lines are held within what the packer left. Where a border was trimmed away wholly,
        // two of them coincide, and AddSliced skips the empty strip.
        const float points[] = {trimmedFrom, std::clamp(before, trimmedFrom, trimmedTo),
                                std::clamp(size - after, trimmedFrom, trimmedTo), trimmedTo};
        const float middle = size - before - after;
        // With a size of 100, borders of 20 and a length of 160, the middle stretches by (160 -
        // 40) / 60 = 2, and the lines at 20 and 80 land on 20 and 140. A picture without a middle
        // gets 0 instead of a division by zero.
        const float stretch = middle > 0 ? (length - (before + after) * borderScale) / middle : 0;
        for (int i = 0; i < 4; ++i) {
            const float at = points[i];
            const float along = at <= before         ? at * borderScale
                                : at >= size - after ? length - (size - at) * borderScale
                                                     : before * borderScale + (at - before) * stretch;
            place[i] = from + along * direction;
            texture[i] = textureFrom + (at - trimmedFrom) / trimmedLength * textureLength;
        }
    }
};

}  // namespace

void DrawList::Begin(Vec2 screenSize) {
    screen = screenSize;
    // A list can be filled without any Sprites, and then counts no changes.
    pageChanges = Sprites::Exists() ? Sprites::Current().PageChanges() : 0;
    view = {};
    clips.assign(1, {0, 0, screenSize.x, screenSize.y});
    mask = {};
    opacity = 1;
    vertices.clear();
    batches.clear();
    groups.assign(1, {clips.back()});
    group = 0;
    modelViews.clear();
}

void DrawList::PushClip(Rect onScreen) { clips.push_back(Common(clips.back(), onScreen)); }

void DrawList::PopClip() {
    // The screen's own clip stays, so that clips.back() is there however often this is called.
    if (clips.size() > 1) clips.pop_back();
}

DrawList::Batch& DrawList::OpenBatch() {
    // Compared with the last batch only, as joining an earlier one would change the order of
    // drawing.
    if (batches.empty() || batches.back().clip != clips.back() || batches.back().mask != mask ||
        batches.back().group != group) {
        if (group != 0 && mask.layer != 0) LogError("Masks with layers don't cut what is drawn in a group");
        // The batch starts at the present end of the vertices, so it has to be opened before its
        // own are added.
        batches.push_back({static_cast<std::uint32_t>(vertices.size()), 0, clips.back(), mask, group});
    }
    return batches.back();
}

bool DrawList::BeginGroup(Rect onScreen) {
    const Rect seen = Common(clips.back(), onScreen);
    // A group's number has to fit the byte in Vertex::page: 255 are possible besides the screen.
    if (seen.width <= 0 || seen.height <= 0 || groups.size() > std::numeric_limits<std::uint8_t>::max())
        return false;
    // Widened to whole pixels: from 10.3 to 20.2 becomes from 10 to 21.
    const float left = std::floor(seen.x), bottom = std::floor(seen.y);
    groups.push_back({{left, bottom, std::ceil(seen.Right()) - left, std::ceil(seen.Top()) - bottom}, group});
    group = static_cast<std::uint8_t>(groups.size() - 1);
    return true;
}

void DrawList::EndGroup(float share) {
    // Belongs to a BeginGroup that returned true; after a false one there is no group of its own
    // to lay down.
    const Rect& area = groups[group].area;
    LayDownGroup({{area.x, area.y}, {area.x, area.Top()}, {area.Right(), area.Top()}, {area.Right(), area.y}},
                 share);
}

void DrawList::LayDownGroup(std::vector<Vertex> corners, float share) {
    const auto [area, around] = groups[group];
    for (Vertex& corner : corners) {
        // Corners become shares of the group's area: in one from 100 with a width of 200, x = 150
        // gives u = 0.25.
        corner.u = (corner.x - area.x) / area.width;
        corner.v = (corner.y - area.y) / area.height;
        corner.color = {255, 255, 255, Byte(share)};
        corner.page = group;
        corner.kind = Kind::Groups;
    }
    // Set back after the corners have taken the group's number but before the batch is opened, so
    // that the shape lands on the group around.
    group = around;
    OpenBatch().vertexCount += static_cast<std::uint32_t>(corners.size());
    vertices.insert(vertices.end(), corners.begin(), corners.end());
}

// Carries the axes and the origin through the view once; corners then need only Flat's sums.
DrawList::Flat DrawList::ToScreen(const Placement& place) const {
    return {view.Direction(place.right).Flat(), view.Direction(place.up).Flat(),
            view.Point(place.origin).Flat()};
}

DrawList::Vertex DrawList::Look(std::uint8_t page, Ink ink, Kind kind, std::uint8_t weight) const {
    // Plain white at full opacity: neither the ink nor the list's opacity may weaken a shape that
    // cuts.
    if (IsKnife()) return {0, 0, 0, 0, {255, 255, 255, 255}, page, kind, 0, 0};
    // The list's opacity goes into alpha alone.
    const std::array<std::uint8_t, 4> color{Byte(ink.color.r), Byte(ink.color.g), Byte(ink.color.b),
                                            Byte(ink.color.a * opacity)};
    return {0, 0, 0, 0, color, page, kind, static_cast<std::uint8_t>(ink.additive ? 255 : 0), weight};
}

void DrawList::Add(const std::array<Vec2, 4>& onScreen, const std::array<Vec2, 4>& texture,
                   const Vertex& look) {
    // The bounds of the four corners, so a turned quad may be kept though only its bounds touch
    // the clip.
    const auto [left, right] = std::minmax({onScreen[0].x, onScreen[1].x, onScreen[2].x, onScreen[3].x});
    const auto [bottom, top] = std::minmax({onScreen[0].y, onScreen[1].y, onScreen[2].y, onScreen[3].y});
    const Rect& clip = clips.back();
    if (right <= clip.x || left >= clip.Right() || top <= clip.y || bottom >= clip.Top()) return;

    // Before the resize, as a new batch takes its first vertex from the present count.
    OpenBatch().vertexCount += 4;
    vertices.resize(vertices.size() + 4, look);
    // Fetched after the resize, which may move the vertices.
    Vertex* vertex = vertices.data() + vertices.size() - 4;
    for (int i = 0; i < 4; ++i, ++vertex) {
        vertex->x = onScreen[i].x;
        vertex->y = onScreen[i].y;
        vertex->u = texture[i].x;
        vertex->v = texture[i].y;
    }
}

void DrawList::AddUpright(const Flat& toScreen, Vec2 lowerLeft, Vec2 upperRight, Vec2 low, Vec2 high,
                          const Vertex& look) {
    Add({toScreen(lowerLeft.x, lowerLeft.y), toScreen(lowerLeft.x, upperRight.y),
         toScreen(upperRight.x, upperRight.y), toScreen(upperRight.x, lowerLeft.y)},
        {low, {low.x, high.y}, high, {high.x, low.y}}, look);
}

void DrawList::AddPicture(const Placement& place, Rect area, const Sprite& sprite, Ink ink) {
    if (!IsSeen(ink)) return;
    // Shares of the untrimmed size: a sprite 100 wide, trimmed to 10 through 70, covers 20 to 140
    // of an area 200 wide. The lower edge gets the greater v, as v runs against y here.
    const Vec2 share{area.width / sprite.size.x, area.height / sprite.size.y};
    const Rect &trimmed = sprite.trimmed, &on = sprite.texture;
    AddUpright(ToScreen(place), {area.x + trimmed.x * share.x, area.y + trimmed.y * share.y},
               {area.x + trimmed.Right() * share.x, area.y + trimmed.Top() * share.y}, {on.x, on.Top()},
               {on.Right(), on.y}, Look(sprite.page, ink, Kind::Picture, Byte(ink.greyness)));
}

void DrawList::AddSliced(const Placement& place, Rect area, const Sprite& sprite, Ink ink,
                         float borderScale) {
    if (!sprite.IsSliced()) return AddPicture(place, area, sprite, ink);
    if (!IsSeen(ink)) return;
    // With borders only at the sides, the given scale is replaced: a sprite 40 high on an area 80
    // high has its side borders doubled.
    if (sprite.top + sprite.bottom == 0) borderScale = std::abs(area.height) / sprite.size.y;
    if (sprite.left + sprite.right == 0) borderScale = std::abs(area.width) / sprite.size.x;

    const Rect &trimmed = sprite.trimmed, &on = sprite.texture;
    const Stops across(area.x, area.width, sprite.size.x, sprite.left, sprite.right, borderScale, trimmed.x,
                       trimmed.width, on.x, on.width);
    // The negative length lets v fall while y rises, as in AddPicture.
    const Stops upwards(area.y, area.height, sprite.size.y, sprite.bottom, sprite.top, borderScale, trimmed.y,
                        trimmed.height, on.Top(), -on.height);
    const Flat at = ToScreen(place);
    const Vertex look = Look(sprite.page, ink, Kind::Picture, Byte(ink.greyness));
    for (int row = 0; row < 3; ++row) {
        for (int column = 0; column < 3; ++column) {
            const Vec2 from{across.place[column], upwards.place[row]};
            const Vec2 to{across.place[column + 1], upwards.place[row + 1]};
            if (from.x == to.x || from.y == to.y) continue;
            AddUpright(at, from, to, {across.texture[column], upwards.texture[row]},
                       {across.texture[column + 1], upwards.texture[row + 1]}, look);
        }
    }
}

// Corners and texture places are paired by index and go in the order that Batch tells.
void DrawList::AddQuad(const Placement& place, const std::array<Vec2, 4>& corners,
                       const std::array<Vec2, 4>& texture, std::uint8_t page, Ink ink, Kind kind,
                       std::uint8_t weight) {
    if (!IsSeen(ink)) return;
    const Flat at = ToScreen(place);
    Add({at(corners[0].x, corners[0].y), at(corners[1].x, corners[1].y), at(corners[2].x, corners[2].y),
         at(corners[3].x, corners[3].y)},
        texture, Look(page, ink, kind, weight));
}

void DrawList::AddModels(Rect onScreen, ModelView seen) {
    const std::size_t number = modelViews.size();
    // The number travels in a byte, so 256 views fit and further ones are left out.
    if (seen.models.empty() || number > 255) return;
    seen.size = onScreen.Size();
    modelViews.push_back(std::move(seen));
    const Vec2 low{onScreen.x, onScreen.y}, high{onScreen.Right(), onScreen.Top()};
    Add({low, {low.x, high.y}, high, {high.x, low.y}}, {Vec2{0, 0}, {0, 1}, {1, 1}, {1, 0}},
        Look(static_cast<std::uint8_t>(number), {}, Kind::Models, 0));
}

}  // namespace Engine
