#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "liveops/html/layout/BoxLayoutState.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

class CssBox;
class CssRect;
class RGraphics;

// A text as lines are made of it: one list, however deep its boxes lie in each other.
struct InlineItem {
    enum class Kind : std::uint8_t {
        Open,     // a box begins
        Close,    // and ends
        Word,     // or a picture
        Space,    // a gap between words; one with a word is white space that the page wants kept
        Piece,    // a box with lines of its own, which stands in the text like a word
        LineEnd,  // with a word where it comes from the text itself
        Block,    // a box that lies between two lines
        Aside,    // a box that takes no room here
    };

    Kind kind;
    // A line may end here: before a word or a piece, behind a space.
    bool breaks = false;
    CssBox* box = nullptr;
    CssRect* word = nullptr;
    double width = 0;
    // Pieces, blocks and some pictures get narrower where there is no room.
    double leastWidth = 0;

    bool IsVanishingSpace() const { return kind == Kind::Space && word == nullptr; }
};

// Of all that a box holds, with its words measured. Percentages are shares of the width; without one, nobody
// knows yet what room there will be.
std::vector<InlineItem> CollectInlineItems(CssBox& block, std::optional<double> width, RGraphics& graphics);

// The first line begins so far from the edge.
ContentWidths WidthsOf(const std::vector<InlineItem>& items, double indent);

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
