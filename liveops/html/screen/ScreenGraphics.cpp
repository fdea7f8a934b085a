/*
 * Translates a page's drawing calls into quads, pictures and text in the engine's DrawList. Lines,
 * rectangles, paths and polygons come down to Fill(), while textures become rows of pictures and
 * text is left to ScreenFont. All of it passes through InClip(), which repeats the drawing for
 * each area that SetClip() has left in `clip`. Points stay in page coordinates, with y going down,
 * until the last step, where Flip() or the font turns them.
 */
#include "liveops/html/screen/ScreenGraphics.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

#include "engine/draw/Sprites.h"
#include "liveops/html/screen/ScreenFont.h"
#include "liveops/html/screen/ScreenImage.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {
namespace {

using Engine::Vec2;

// On pages y goes down, in the game up.
Vec2 Flip(RPoint point) { return {static_cast<float>(point.x), static_cast<float>(-point.y)}; }

// Opacity works on alpha alone: an alpha of 128 at opacity 0.5 comes out at about 0.25.
Engine::Color ColorOf(RColor color, float opacity) {
    return {color.R() / 255.0f, color.G() / 255.0f, color.B() / 255.0f, color.A() / 255.0f * opacity};
}

// How far a place lies on the way of a gradient, from 0 to 1 across its area.
double ShareAt(const RLinearGradient& gradient, RPoint place) {
    const double angle = gradient.angle * std::numbers::pi / 180;
    const RPoint way{std::cos(angle), std::sin(angle)};
    const RRect& area = gradient.area;
    // This is how far the area reaches along the gradient's way, so that its outermost corners get
    // 0 and 1 at any angle. For an area of 200 by 100 at 90 degrees it is 100: the upper edge lies
    // at -50 / 100 + 0.5 = 0, the lower one at 1.
    const double length = std::abs(way.x) * area.width + std::abs(way.y) * area.height;
    const RPoint fromMiddle = place - RPoint{area.x + area.width / 2, area.y + area.height / 2};
    // An area without extent would divide by zero; it takes the first colour.
    return length > 0 ? std::clamp((fromMiddle.x * way.x + fromMiddle.y * way.y) / length + 0.5, 0.0, 1.0)
                      : 0;
}

RColor ColorAt(const RBrush& brush, RPoint place) {
    if (const RColor* color = std::get_if<RColor>(&brush)) return *color;
    const auto& gradient = std::get<RLinearGradient>(brush);
    const double share = ShareAt(gradient, place);
    // As the share stays between 0 and 1, a channel can't leave the range of its two ends. Halfway
    // from 0 to 255 is 127.5, which rounds to 128.
    const auto mix = [share](int from, int to) {
        return static_cast<int>(std::lround(from + (to - from) * share));
    };
    const RColor &from = gradient.from, &to = gradient.to;
    return RColor::FromArgb(mix(from.A(), to.A()), mix(from.R(), to.R()), mix(from.G(), to.G()),
                            mix(from.B(), to.B()));
}

// Around the area from its upper left corner. The order matters: DrawRectangle() joins neighbours
// to edges, and Fill() builds its quads from them.
std::array<RPoint, 4> CornersOf(const RRect& area) {
    return {
        {{area.x, area.y}, {area.Right(), area.y}, {area.Right(), area.Bottom()}, {area.x, area.Bottom()}}};
}

// Of the dashes of a line, in widths of the line: how long one is with the gap behind it, and how long
// without.
struct Dashes {
    double step, length;
};
// A pen 3 wide draws dots of 3 with gaps of 3. Any other style that gets here has dashes of 6 with
// gaps of 6.
Dashes DashesOf(RDashStyle style) { return style == RDashStyle::Dot ? Dashes{2, 1} : Dashes{4, 2}; }

}  // namespace

ScreenGraphics::ScreenGraphics(Engine::DrawList& list, const Engine::Placement& page,
                               const RRect& initialClip, float opacity)
    : RGraphics(initialClip),
      list(list),
      page(page),
      opacity(opacity),
      clip{initialClip} {}

ScreenGraphics::~ScreenGraphics() = default;

void ScreenGraphics::SetClip(const Clip& newClip) {
    const RRect& area = newClip.area;
    clip = {area};
    if (!newClip.hole) return;
    const RRect& hole = *newClip.hole;
    // Both columns have the area's full height, so nothing is drawn above or below the hole
    // either. An area from 0 to 100 with a hole from 30 to 60 leaves 0 to 30 and 60 to 100. The
    // clamps keep a hole that sticks out from widening the clip; the column on that side becomes
    // empty and InClip() skips it.
    clip = {
        RRect::FromLTRB(area.x, area.y, std::clamp(hole.x, area.x, area.Right()), area.Bottom()),
        RRect::FromLTRB(std::clamp(hole.Right(), area.x, area.Right()), area.y, area.Right(), area.Bottom())};
}

// Two opposite corners are enough for a page that stands upright on the screen. After Flip() the
// second one lies lower, so the minimum and the absolute difference are needed for a rectangle
// with a positive size.
Engine::Rect ScreenGraphics::OnScreen(const RRect& area) const {
    const Engine::Placement toScreen = list.View() * page;
    const Engine::Vec3 a = toScreen.Point(Flip(area.Location()));
    const Engine::Vec3 b = toScreen.Point(Flip({area.Right(), area.Bottom()}));
    return {std::min(a.x, b.x), std::min(a.y, b.y), std::abs(a.x - b.x), std::abs(a.y - b.y)};
}

template <class Draw>
void ScreenGraphics::InClip(const Draw& draw) {
    // `draw` runs once for each area that isn't empty, so it must give the same result each time
    // and change nothing that the next run reads. With a hole the same shape goes into the list
    // twice, cut differently.
    for (const RRect& area : clip) {
        if (area.IsEmpty()) continue;
        list.PushClip(OnScreen(area));
        draw();
        list.PopClip();
    }
}

// The cast holds only for fonts that ScreenAdapter has made; the same goes for the other methods
// here that take a font.
RSize ScreenGraphics::MeasureString(std::string_view text, const RFont& font) {
    return {static_cast<const ScreenFont&>(font).WidthOf(text), font.Height()};
}

TextFit ScreenGraphics::MeasureString(std::string_view text, const RFont& font, double maxWidth) {
    return static_cast<const ScreenFont&>(font).Fit(text, maxWidth);
}

void ScreenGraphics::DrawString(std::string_view text, const RFont& font, RColor color, RPoint point, RSize,
                                bool) {
    // The size and the direction of reading aren't used: the text begins at `point` and runs on
    // from there.
    InClip(
        [&] { static_cast<const ScreenFont&>(font).Draw(list, page, point, text, ColorOf(color, opacity)); });
}

// From the first corner on, in quads: areas on pages have no dents.
void ScreenGraphics::Fill(std::span<const RPoint> points, const RBrush& brush) {
    const Engine::Sprite& white = Engine::Sprites::Current().Get("ui/white");
    // All four corners of a quad point at this one spot of the sprite, so the quad shows a single
    // tone, tinted by the colours of its vertices.
    const Vec2 middle = white.OnPage({0.5f, 0.5f});
    const bool isPlain = std::holds_alternative<RColor>(brush);
    // What can't be seen isn't drawn, but a gradient may begin with that.
    const RColor ofAll = isPlain ? std::get<RColor>(brush) : RColor::FromArgb(255, 255, 255);
    // Each round takes the first point and the next three, and goes on from the last of these.
    // Five points give the quads 0 1 2 3 and 0 3 4 4, the second being a triangle with its last
    // corner doubled. Fewer than three points give nothing; `i + 1` is compared because `size() -
    // 1` would wrap around for none.
    for (std::size_t i = 1; i + 1 < points.size(); i += 2) {
        const std::array<RPoint, 4> corners{points[0], points[i], points[i + 1],
                                            points[std::min(i + 2, points.size() - 1)]};
        const std::size_t before = list.Vertices().size();
        list.AddQuad(page, {Flip(corners[0]), Flip(corners[1]), Flip(corners[2]), Flip(corners[3])},
                     {middle, middle, middle, middle}, white.page, {ColorOf(ofAll, opacity)});
        // The list may have taken no quad, and then there are no vertices to colour.
        if (isPlain || list.Vertices().size() == before) continue;
        const auto vertices = list.VerticesFrom(before);
        // Relies on the list keeping the vertices in the order of the corners. The gradient is
        // worked out at corners only; what lies between them is blended from these.
        for (std::size_t corner = 0; corner < corners.size(); ++corner) {
            const RColor color = ColorAt(brush, corners[corner]);
            const auto byte = [](int value) { return static_cast<std::uint8_t>(value); };
            // This replaces the colour that AddQuad() was given, so the opacity has to be worked
            // in once more.
            vertices[corner].color = {byte(color.R()), byte(color.G()), byte(color.B()),
                                      byte(static_cast<int>(color.A() * opacity))};
        }
    }
}

void ScreenGraphics::DrawLine(const RPen& pen, RPoint from, RPoint to) {
    const RPoint way = to - from;
    const double length = std::hypot(way.x, way.y);
    // Without this a line of no length would be divided by zero just below.
    if (length <= 0 || pen.width <= 0) return;
    const RPoint along{way.x / length, way.y / length};
    // Half the pen's width at a right angle to the line, so that the line runs along the middle of
    // its stroke. From (0, 0) to (10, 0) with a width of 2 this is (0, 1), and the quad reaches
    // from y = -1 to y = 1.
    const RPoint aside{-along.y * pen.width / 2, along.x * pen.width / 2};
    const auto draw = [&](double start, double end) {
        const RPoint a = from + RPoint{along.x * start, along.y * start};
        const RPoint b = from + RPoint{along.x * end, along.y * end};
        Fill(std::array{a - aside, b - aside, b + aside, a + aside}, pen.color);
    };
    InClip([&] {
        if (pen.dashStyle == RDashStyle::Solid) return draw(0, length);
        const Dashes dashes = DashesOf(pen.dashStyle);
        // Nobody can see more of them than this.
        const double step = std::max(dashes.step * pen.width, length / 5000);
        for (double start = 0; start < length; start += step) {
            // A dash keeps its share of the step even where the step was made longer. Dots of a
            // pen 2 wide have a step of 4 and a length of 4 * 1 / 2 = 2. The last one is cut off
            // at the line's end.
            draw(start, std::min(length, start + step * dashes.length / dashes.step));
        }
    });
}

void ScreenGraphics::DrawRectangle(const RPen& pen, const RRect& area) {
    const std::array<RPoint, 4> corners = CornersOf(area);
    // The remainder leads from the last corner back to the first, which closes the frame.
    for (std::size_t i = 0; i < corners.size(); ++i)
        DrawLine(pen, corners[i], corners[(i + 1) % corners.size()]);
}

void ScreenGraphics::DrawRectangle(const RBrush& brush, const RRect& area) {
    // Textures turn off here, as Fill() knows only colours and gradients.
    if (const RTexture* texture = std::get_if<RTexture>(&brush)) return FillWith(*texture, area);
    DrawPolygon(brush, CornersOf(area));
}

void ScreenGraphics::FillWith(const RTexture& texture, const RRect& area) {
    // Tiles are laid only where they can be seen, however large the area is.
    const RRect seen = RRect::Intersect(area, GetClip());
    const RSize tile = texture.part.Size();
    // Besides avoiding a division by zero, the limit of one pixel bounds how many pictures the
    // loops can add.
    if (seen.IsEmpty() || tile.width < 1 || tile.height < 1) return;
    // The start of the tile that covers the edge, counted from the texture's origin. With an
    // origin of 10 and tiles of 20, an edge at 45 gives 30. An edge at 5 gives -10, for which
    // floor() is needed: cutting off the fraction would give 10 and leave a gap.
    const auto firstBefore = [](double edge, double origin, double size) {
        return origin + std::floor((edge - origin) / size) * size;
    };
    const double left = firstBefore(seen.x, texture.origin.x, tile.width);
    for (double y = firstBefore(seen.y, texture.origin.y, tile.height); y < seen.Bottom(); y += tile.height) {
        for (double x = left; x < seen.Right(); x += tile.width) {
            DrawImage(texture.image, {x, y, tile.width, tile.height}, texture.part);
        }
    }
}

void ScreenGraphics::DrawImage(const RImagePtr& image, const RRect& area, const RRect& part) {
    // Sprites count from 0 to 1 with y going up, `part` in the image's own pixels with y going
    // down. The upper quarter of an image 100 high thus reaches from 0.75 to 1, and its bottom
    // edge gives the lower corner of the cut.
    const auto share = [&](double x, double y) {
        return Vec2{static_cast<float>(x / image->Width()), static_cast<float>(1 - y / image->Height())};
    };
    const Engine::Sprite picture = static_cast<const ScreenImage&>(*image).Sprite().Cut(
        share(part.x, part.Bottom()), share(part.Right(), part.y));
    const Vec2 lowerLeft = Flip({area.x, area.Bottom()});
    const Engine::Rect onPage{lowerLeft.x, lowerLeft.y, static_cast<float>(area.width),
                              static_cast<float>(area.height)};
    InClip([&] { list.AddPicture(page, onPage, picture, {Engine::Color{}.WithAlpha(opacity)}); });
}

// Each piece is a line of its own, without joints. The last point isn't linked to the first, so a
// path is closed only if Flatten() ends where it began.
void ScreenGraphics::DrawPath(const RPen& pen, const RGraphicsPath& path, bool) {
    const std::vector<RPoint> points = path.Flatten();
    for (std::size_t i = 1; i < points.size(); ++i) DrawLine(pen, points[i - 1], points[i]);
}

void ScreenGraphics::DrawPath(const RBrush& brush, const RGraphicsPath& path, bool) {
    DrawPolygon(brush, path.Flatten());
}

void ScreenGraphics::DrawPolygon(const RBrush& brush, std::span<const RPoint> points) {
    InClip([&] { Fill(points, brush); });
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
