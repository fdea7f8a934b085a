#pragma once

#include "liveops/html/layout/CollapsingMargin.h"
#include "liveops/html/layout/ListMarker.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

class CssBox;
class RGraphics;

// What a box holds, one below the other: boxes and lines of text. Margins that meet are one, also those of
// the first and the last box with those of the box around them, unless something lies between.
class BlockStack {
public:
    BlockStack(CssBox& parent, RGraphics& graphics);

    // Lays out a box at its place.
    void Add(CssBox& box);
    // Where the next line begins; margins above it are used up then.
    double BeginLine();
    void EndLine(double newBottom) { bottom = newBottom; }
    // Where something would lie that takes no room.
    double Bottom() const { return bottom + between.Size(); }
    // The box around it gets its height.
    void Finish();

private:
    CssBox& parent;
    RGraphics& graphics;
    double bottom;
    CollapsingMargin between;
    bool isAtTop;
    ListCounter counter;
};

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
