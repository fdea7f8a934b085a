#pragma once

#include <vector>

#include "liveops/html/values/Geometry.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

// A line of straight pieces and quarters of circles, as round corners need them.
class RGraphicsPath {
public:
    enum class Corner { TopLeft, TopRight, BottomLeft, BottomRight };

    struct Piece {
        RPoint to;
        // Of a quarter of a circle; 0 for a straight piece.
        double radius = 0;
        Corner corner = Corner::TopLeft;
    };

    explicit RGraphicsPath(RPoint start) : start(start) {}

    void LineTo(RPoint to) { pieces.push_back({to}); }
    // Clockwise through the corner, which must be one radius away on both sides. Without a radius nothing is
    // added.
    void ArcTo(RPoint to, double radius, Corner corner);

    RPoint Start() const { return start; }
    const std::vector<Piece>& Pieces() const { return pieces; }
    // As points so close that the eye sees curves.
    std::vector<RPoint> Flatten() const;

private:
    RPoint start;
    std::vector<Piece> pieces;
};

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
