#pragma once

#include <variant>

#include "liveops/html/adapter/RImage.h"
#include "liveops/html/values/Geometry.h"
#include "liveops/html/values/RColor.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

enum class RDashStyle { Solid, Dash, Dot, DashDot, DashDotDot, Custom };

// What draws lines.
struct RPen {
    RColor color;
    double width = 1;
    RDashStyle dashStyle = RDashStyle::Solid;

    friend bool operator==(const RPen&, const RPen&) = default;
};

// From one colour to another across an area. At 0 degrees it runs to the right, at 90 downwards.
struct RLinearGradient {
    RRect area;
    RColor from, to;
    double angle = 90;
};

// A part of a picture, side by side in both directions. The upper left corner of one copy lies at `origin`.
struct RTexture {
    RImagePtr image;
    RRect part;
    RPoint origin;
};

// What fills areas.
using RBrush = std::variant<RColor, RLinearGradient, RTexture>;

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
