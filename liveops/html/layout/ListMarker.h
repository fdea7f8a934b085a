#pragma once

#include <optional>

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

class CssBox;
class RGraphics;

// Counts the items of a list, as its element says: from any number, or backwards.
class ListCounter {
public:
    explicit ListCounter(const CssBox& list);

    int Next();

private:
    const CssBox& list;
    std::optional<int> next;
    int step = 1;
};

// Puts the mark or number of a list item to the left of its first line. Other boxes have none.
void PlaceListMarker(CssBox& box, RGraphics& graphics);

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
