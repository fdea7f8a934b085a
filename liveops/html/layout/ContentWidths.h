#pragma once

#include "liveops/html/layout/BoxLayoutState.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

class CssBox;
class RGraphics;

// What stands beside what a box holds: margins, borders and paddings, of which a table has none.
double SidesOf(const CssBox& box);
// Of what a box holds, without its own borders and paddings.
ContentWidths InnerWidthsOf(CssBox& box, RGraphics& graphics);
// Of the whole box with its margins. Percentages count nothing here, as nobody knows yet of what.
ContentWidths OuterWidthsOf(CssBox& box, RGraphics& graphics);

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
