#pragma once

#include "liveops/html/paint/Painting.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

namespace BordersDrawHandler {

// Around one area of a box, which is already where it is on the screen. A box that goes on over several lines
// has its left border on the first area and its right one on the last.
void DrawBoxBorders(const Painting& painting, const CssBox& box, const RRect& area, bool isFirst,
                    bool isLast);

}  // namespace BordersDrawHandler
}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
