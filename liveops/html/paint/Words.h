#pragma once

#include "liveops/html/paint/Painting.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

struct CssLineBox;

// What stands in a box itself, with the ground behind what is selected of it.
void PaintWords(const Painting& painting, const CssBox& box);

// Whether a box has a line under, over or through its text.
bool HasDecoration(const CssBox& box);
// That of a box within a text, across one of its areas, and those that run through all lines of a block.
void PaintDecoration(const Painting& painting, const CssBox& box, const RRect& area, bool isFirst,
                     bool isLast);
void PaintDecorations(const Painting& painting, const CssLineBox& line);

// The ground behind selected text. Where it lies over a picture, that has to show through.
RColor SelectionBackColor(const Painting& painting, bool overPicture);

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
