#include "liveops/html/layout/ContentWidths.h"

#include <algorithm>

#include "liveops/html/dom/CssBox.h"
#include "liveops/html/layout/BoxKinds.h"
#include "liveops/html/layout/InlineItems.h"
#include "liveops/html/layout/TableColumns.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {
namespace {

ContentWidths WidthsOfChildren(const CssBox& box, RGraphics& graphics) {
    ContentWidths widths;
    for (const auto& child : box.Boxes()) {
        if (!IsInFlow(*child)) continue;
        child->SetContainingWidth(0);
        const ContentWidths ofChild = OuterWidthsOf(*child, graphics);
        widths.least = std::max(widths.least, ofChild.least);
        widths.most = std::max(widths.most, ofChild.most);
    }
    return widths;
}

ContentWidths WorkOut(CssBox& box, RGraphics& graphics) {
    // That of a picture is without what stands around it.
    const auto width = box.IsImage() ? std::nullopt : WidthInPixels(box);
    const bool isCell = box.Get(CssProperty::Display) == "table-cell";
    if (width && !IsTable(box) && !isCell) return {*width, *width};

    const ContentWidths content = InnerWidthsOf(box, graphics);
    // Neither tables nor cells can be narrower than their words. A cell gives way down to them.
    if (width && !isCell) return {std::max(*width, content.least), std::max(*width, content.least)};
    const double sides = SidesOf(box);
    const double least = content.least + sides;
    return {least, width ? std::max(*width, least) : content.most + sides};
}

}  // namespace

double SidesOf(const CssBox& box) {
    return box.ActualMarginLeft() + box.ActualMarginRight() + box.ActualBorderLeftWidth() +
           box.ActualBorderRightWidth() +
           (IsTable(box) ? 0 : box.ActualPaddingLeft() + box.ActualPaddingRight());
}

ContentWidths InnerWidthsOf(CssBox& box, RGraphics& graphics) {
    if (IsTable(box)) return TableColumns(box, graphics).Widths();
    if (HoldsOnlyBlocks(box)) return WidthsOfChildren(box, graphics);
    return WidthsOf(CollectInlineItems(box, {}, graphics), box.IsImage() ? 0 : box.ActualTextIndent());
}

ContentWidths OuterWidthsOf(CssBox& box, RGraphics& graphics) {
    const unsigned pass = box.Page()->layoutPass;
    if (const ContentWidths* known = box.layout.widths.Find(pass)) return *known;
    return box.layout.widths.Keep(pass, WorkOut(box, graphics));
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
