#pragma once

#include "liveops/html/adapter/RImage.h"
#include "liveops/html/paint/Painting.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

// Fills one area of a box, which is already where it is on the screen, with its colour and its picture. A box
// that goes on over several lines has the picture on the first.
void PaintBackground(const Painting& painting, CssBox& box, const RRect& area, bool isFirst);

namespace BackgroundImageDrawHandler {

// `part` is what of the picture to use; an empty one means all.
void DrawBackgroundImage(const Painting& painting, const CssBox& box, const RImagePtr& image,
                         const RRect& part, const RRect& area);

}  // namespace BackgroundImageDrawHandler
}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
