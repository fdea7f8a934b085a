#include "liveops/html/adapter/RGraphicsPath.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

namespace {

RPoint CenterOf(const RGraphicsPath::Piece& arc) {
    using enum RGraphicsPath::Corner;
    switch (arc.corner) {
        case TopLeft: return {arc.to.x, arc.to.y + arc.radius};
        case TopRight: return {arc.to.x - arc.radius, arc.to.y};
        case BottomRight: return {arc.to.x, arc.to.y - arc.radius};
        case BottomLeft: return {arc.to.x + arc.radius, arc.to.y};
    }
    return arc.to;
}

}  // namespace

void RGraphicsPath::ArcTo(RPoint to, double radius, Corner corner) {
    if (radius > 0) pieces.push_back({to, radius, corner});
}

std::vector<RPoint> RGraphicsPath::Flatten() const {
    std::vector<RPoint> points{start};
    for (const Piece& piece : pieces) {
        if (piece.radius > 0) {
            const RPoint center = CenterOf(piece);
            const double end = std::atan2(piece.to.y - center.y, piece.to.x - center.x);
            const int steps = std::clamp(static_cast<int>(std::sqrt(piece.radius) * 3), 4, 64);
            for (int i = 1; i < steps; ++i) {
                const double angle = end - std::numbers::pi / 2 * (steps - i) / steps;
                points.push_back(
                    {center.x + std::cos(angle) * piece.radius, center.y + std::sin(angle) * piece.radius});
            }
        }
        points.push_back(piece.to);
    }
    return points;
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
