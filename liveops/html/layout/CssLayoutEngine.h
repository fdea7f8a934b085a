#pragma once

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

class CssBox;
class CssRect;

namespace CssLayoutEngine {

// By the style of its box and by the picture itself, once that has come.
void MeasureImageSize(CssRect& imageWord);

// Moves what a cell holds to its middle or bottom.
void ApplyCellVerticalAlignment(CssBox& cell);

}  // namespace CssLayoutEngine
}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
