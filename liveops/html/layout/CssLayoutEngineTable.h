#pragma once

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

class CssBox;
class RGraphics;

namespace CssLayoutEngineTable {

// Lays out a table that has its place. Its width is the room that it has; it takes no more of that than it
// needs, unless its style says how wide it is.
void PerformLayout(RGraphics& graphics, CssBox& tableBox);

}  // namespace CssLayoutEngineTable
}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
