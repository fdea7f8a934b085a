#pragma once

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

class CssBox;

// After layout: finds out how far each box reaches with all that it holds and shows, and where that has to be
// cut.
void MeasureReach(CssBox& box);

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
