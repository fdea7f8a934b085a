#pragma once

#include "liveops/html/values/Geometry.h"
#include "liveops/html/values/RColor.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

class CssBox;
class RAdapter;
class RGraphics;

// A painting of a page under way, as one box after the other needs it.
struct Painting {
    // A line that a block has under, over or through its text runs through that of all blocks within.
    struct Decoration {
        const CssBox* block;
        const Decoration* around;
    };

    RGraphics& graphics;
    RAdapter& adapter;
    // How far the page has scrolled from where layout put it.
    RPoint offset;
    // Round corners get soft edges.
    bool isSmooth = true;
    // Of selected text. Without a colour letters keep their own, and the ground behind them is blue.
    RColor selectionForeColor, selectionBackColor;
    const Decoration* decorations = nullptr;
};

// Paints a box and all within it. What goes wrong is told to the container, and the page goes on behind.
void Paint(CssBox& box, const Painting& painting);

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
