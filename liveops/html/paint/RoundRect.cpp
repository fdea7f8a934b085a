/*
 * Turns a box's corner radii into a closed outline: Corners first limits them to the area, and
 * GetRoundRect then draws lines and arcs between them.
 */
#include "liveops/html/paint/RoundRect.h"

#include <algorithm>

#include "liveops/html/dom/CssBox.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

Corners::Corners(const CssBox& box, const RRect& area)
    : nw(box.ActualCornerNw()),
      ne(box.ActualCornerNe()),
      se(box.ActualCornerSe()),
      sw(box.ActualCornerSw()) {
    // Half the shorter side, so two neighbouring corners cannot overlap: at 100 by 20, a radius of
    // 30 becomes 10. The outer max keeps the upper bound of the clamp from falling below zero.
    const double most = std::max(0.0, std::min(area.width, area.height) / 2);
    for (double* radius : {&nw, &ne, &se, &sw}) *radius = std::clamp(*radius, 0.0, most);
}

RGraphicsPath GetRoundRect(const RRect& area, const Corners& corners) {
    using Corner = RGraphicsPath::Corner;
    const auto [nw, ne, se, sw] = corners;
    // Clockwise from the end of the top left arc. With a radius of 0 the line already reaches the
    // corner.
    RGraphicsPath path({area.x + nw, area.y});
    path.LineTo({area.Right() - ne, area.y});
    path.ArcTo({area.Right(), area.y + ne}, ne, Corner::TopRight);
    path.LineTo({area.Right(), area.Bottom() - se});
    path.ArcTo({area.Right() - se, area.Bottom()}, se, Corner::BottomRight);
    path.LineTo({area.x + sw, area.Bottom()});
    path.ArcTo({area.x, area.Bottom() - sw}, sw, Corner::BottomLeft);
    path.LineTo({area.x, area.y + nw});
    path.ArcTo({area.x + nw, area.y}, nw, Corner::TopLeft);
    return path;
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
