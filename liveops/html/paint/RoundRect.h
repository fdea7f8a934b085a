#pragma once

#include "liveops/html/adapter/RGraphicsPath.h"
#include "liveops/html/values/Geometry.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

class CssBox;

// The corners of a box, as round as it has room for.
struct Corners {
    double nw = 0, ne = 0, se = 0, sw = 0;

    Corners(const CssBox& box, const RRect& area);
};

RGraphicsPath GetRoundRect(const RRect& area, const Corners& corners);

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
