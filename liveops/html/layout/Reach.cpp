#include "liveops/html/layout/Reach.h"

#include <optional>

#include "liveops/html/dom/CssBox.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {
namespace {

class Cover {
public:
    void Add(const RRect& area) { all = all ? RRect::Union(*all, area) : area; }
    const std::optional<RRect>& All() const { return all; }

private:
    std::optional<RRect> all;
};

bool SticksOut(const RRect& content, const RRect& bounds) {
    constexpr double rounding = 0.5;
    return content.x < bounds.x - rounding || content.y < bounds.y - rounding ||
           content.Right() > bounds.Right() + rounding || content.Bottom() > bounds.Bottom() + rounding;
}

}  // namespace

void MeasureReach(CssBox& box) {
    BoxLayoutState& layout = box.layout;
    layout.reach = {};
    layout.holdsFixed = layout.isCut = false;
    if (box.Get(CssProperty::Display) == "none") return;

    Cover content;
    for (const CssRect& word : box.Words()) content.Add(word.rectangle);
    for (const CssLineBox& line : layout.lineBoxes.lines) content.Add(line.area);
    for (const auto& child : box.Boxes()) {
        MeasureReach(*child);
        const bool isFixed = child->Get(CssProperty::Position) == "fixed";
        layout.holdsFixed = layout.holdsFixed || isFixed || child->layout.holdsFixed;
        if (!isFixed && child->layout.reach != RRect{}) content.Add(child->layout.reach);
    }

    Cover own;
    for (const RRect& area : layout.rectangles) own.Add(area);
    // A box within a text has no place but that of what it holds.
    const bool isBlock = box.Get(CssProperty::Display) != "inline";
    if (isBlock) own.Add(box.Bounds());
    layout.isCut = isBlock && box.Get(CssProperty::Overflow) == "hidden" && content.All() &&
                   SticksOut(*content.All(), box.Bounds());
    if (content.All() && !layout.isCut) own.Add(*content.All());
    if (layout.marker) own.Add(layout.marker->rectangle);
    if (own.All()) layout.reach = *own.All();
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
