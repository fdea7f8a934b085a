#pragma once

#include "liveops/html/values/Geometry.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

class CssBox;
class RGraphics;

// Lays out what lies within a box. The box has its place and width already; its height comes of this. What
// goes wrong is told to the container, and the page goes on below.
void PerformLayout(CssBox& box, RGraphics& graphics);

// A box that stands in a text, or beside it: as wide as what it holds, where there is room for that.
void PerformLayoutAsPiece(CssBox& box, RPoint place, double containingWidth, double width,
                          RGraphics& graphics);

// Moves a box with all that it holds.
void OffsetBox(CssBox& box, double x, double y);

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
