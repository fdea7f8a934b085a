#include "liveops/html/paint/BordersDrawHandler.h"

#include <array>
#include <cmath>
#include <optional>
#include <string_view>

#include "liveops/html/adapter/RGraphics.h"
#include "liveops/html/dom/CssBox.h"
#include "liveops/html/paint/RoundRect.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {
namespace {

using Corner = RGraphicsPath::Corner;

struct Side {
    std::string_view style;
    double width;
    RColor color;

    bool IsVisible() const { return width > 0 && !style.empty() && style != "none" && style != "hidden"; }
};

struct Borders {
    Side top, right, bottom, left;

    explicit Borders(const CssBox& box)
        : top{box.Get(CssProperty::BorderTopStyle), box.ActualBorderTopWidth(), box.ActualBorderTopColor()},
          right{box.Get(CssProperty::BorderRightStyle), box.ActualBorderRightWidth(),
                box.ActualBorderRightColor()},
          bottom{box.Get(CssProperty::BorderBottomStyle), box.ActualBorderBottomWidth(),
                 box.ActualBorderBottomColor()},
          left{box.Get(CssProperty::BorderLeftStyle), box.ActualBorderLeftWidth(),
               box.ActualBorderLeftColor()} {}
};

RColor Darken(RColor color) { return RColor::FromArgb(color.R() / 2, color.G() / 2, color.B() / 2); }

RDashStyle DashOf(std::string_view style) {
    return style == "dotted" ? RDashStyle::Dot : style == "dashed" ? RDashStyle::Dash : RDashStyle::Solid;
}

class Painter {
public:
    Painter(const Painting& painting, const CssBox& box, const RRect& area, bool isFirst, bool isLast)
        : painting(painting),
          box(box),
          borders(box),
          area(area),
          leftWidth(isFirst ? borders.left.width : 0),
          rightWidth(isLast ? borders.right.width : 0) {}

    // Each side is a band whose ends are cut towards the corners, where two colours meet.
    void DrawTop() {
        const double y = area.y + borders.top.width;
        Draw(borders.top, true,
             {{{area.x, area.y},
               {area.Right(), area.y},
               {area.Right() - rightWidth, y},
               {area.x + leftWidth, y}}},
             {{{area.x, area.y + borders.top.width / 2}, {area.Right(), area.y + borders.top.width / 2}}});
    }
    void DrawBottom() {
        const double y = area.Bottom() - borders.bottom.width;
        Draw(borders.bottom, false,
             {{{area.x + leftWidth, y},
               {area.Right() - rightWidth, y},
               {area.Right(), area.Bottom()},
               {area.x, area.Bottom()}}},
             {{{area.x, y + borders.bottom.width / 2}, {area.Right(), y + borders.bottom.width / 2}}});
    }
    void DrawLeft() {
        const double x = area.x + borders.left.width;
        Draw(borders.left, true,
             {{{area.x, area.y},
               {x, area.y + borders.top.width},
               {x, area.Bottom() - borders.bottom.width},
               {area.x, area.Bottom()}}},
             {{{area.x + borders.left.width / 2, area.y}, {area.x + borders.left.width / 2, area.Bottom()}}});
    }
    void DrawRight() {
        const double x = area.Right() - borders.right.width;
        Draw(borders.right, false,
             {{{x, area.y + borders.top.width},
               {area.Right(), area.y},
               {area.Right(), area.Bottom()},
               {x, area.Bottom() - borders.bottom.width}}},
             {{{x + borders.right.width / 2, area.y}, {x + borders.right.width / 2, area.Bottom()}}});
    }

    // Along the middle of each side. A corner belongs to the side above or below; only where that is missing
    // does the one beside it go around.
    void DrawRounded() {
        const double top = area.y + borders.top.width / 2, bottom = area.Bottom() - borders.bottom.width / 2;
        const double left = area.x + leftWidth / 2, right = area.Right() - rightWidth / 2;
        const auto [nw, ne, se, sw] = Corners(box, area);
        const bool hasTop = borders.top.IsVisible(), hasBottom = borders.bottom.IsVisible();
        if (hasTop) {
            RGraphicsPath path({left, top + nw});
            path.ArcTo({left + nw, top}, nw, Corner::TopLeft);
            path.LineTo({right - ne, top});
            path.ArcTo({right, top + ne}, ne, Corner::TopRight);
            Stroke(borders.top, true, path);
        }
        if (hasBottom) {
            RGraphicsPath path({right, bottom - se});
            path.ArcTo({right - se, bottom}, se, Corner::BottomRight);
            path.LineTo({left + sw, bottom});
            path.ArcTo({left, bottom - sw}, sw, Corner::BottomLeft);
            Stroke(borders.bottom, false, path);
        }
        if (borders.left.IsVisible() && leftWidth > 0) {
            RGraphicsPath path(hasBottom ? RPoint{left, bottom - sw} : RPoint{left + sw, bottom});
            if (!hasBottom) path.ArcTo({left, bottom - sw}, sw, Corner::BottomLeft);
            path.LineTo({left, top + nw});
            if (!hasTop) path.ArcTo({left + nw, top}, nw, Corner::TopLeft);
            Stroke(borders.left, true, path);
        }
        if (borders.right.IsVisible() && rightWidth > 0) {
            RGraphicsPath path(hasTop ? RPoint{right, top + ne} : RPoint{right - ne, top});
            if (!hasTop) path.ArcTo({right, top + ne}, ne, Corner::TopRight);
            path.LineTo({right, bottom - se});
            if (!hasBottom) path.ArcTo({right - se, bottom}, se, Corner::BottomRight);
            Stroke(borders.right, false, path);
        }
    }

private:
    using Band = std::array<RPoint, 4>;
    using Line = std::array<RPoint, 2>;

    // Light falls from above and the left: an inset border is dark there, an outset one on the other sides.
    static RColor ColorOf(const Side& side, bool isLit) {
        return side.style == (isLit ? "inset" : "outset") ? Darken(side.color) : side.color;
    }

    void Draw(const Side& side, bool isLit, const Band& band, const Line& middle) const {
        if (!side.IsVisible()) return;
        const RColor color = ColorOf(side, isLit);
        if (const RDashStyle dash = DashOf(side.style); dash != RDashStyle::Solid) {
            painting.graphics.DrawLine({color, side.width, dash}, middle[0], middle[1]);
        } else {
            painting.graphics.DrawPolygon(color, band);
        }
    }

    void Stroke(const Side& side, bool isLit, const RGraphicsPath& path) const {
        painting.graphics.DrawPath({ColorOf(side, isLit), side.width, DashOf(side.style)}, path,
                                   painting.isSmooth);
    }

    const Painting& painting;
    const CssBox& box;
    const Borders borders;
    const RRect area;
    const double leftWidth, rightWidth;
};

}  // namespace

void BordersDrawHandler::DrawBoxBorders(const Painting& painting, const CssBox& box, const RRect& area,
                                        bool isFirst, bool isLast) {
    const bool hasBorders = box.ActualBorderTopWidth() > 0 || box.ActualBorderRightWidth() > 0 ||
                            box.ActualBorderBottomWidth() > 0 || box.ActualBorderLeftWidth() > 0;
    if (area.IsEmpty() || !hasBorders) return;
    Painter painter(painting, box, area, isFirst, isLast);
    if (box.IsRounded()) return painter.DrawRounded();
    painter.DrawTop();
    if (isFirst) painter.DrawLeft();
    painter.DrawBottom();
    if (isLast) painter.DrawRight();
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
