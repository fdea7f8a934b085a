#pragma once

#include "liveops/html/paint/Painting.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

class CssRect;

// What boxes have in common that show a picture within a text.

// The ground and the border. Gives the area within them, where the picture belongs on the screen.
RRect PaintFrameOfPicture(const Painting& painting, CssBox& box);
// The picture itself, and a veil upon it while it is selected.
void PaintPicture(const Painting& painting, const CssRect& word, const RRect& area);

// A small sign in the corner: a picture is on its way, or it never came. Where there is no room nothing is
// drawn of the second.
void DrawImageLoadingIcon(const Painting& painting, const RRect& area);
void DrawImageErrorIcon(const Painting& painting, const RRect& area);

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
