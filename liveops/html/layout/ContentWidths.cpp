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
    const double margins = box.ActualMarginLeft() + box.ActualMarginRight();
    if (const auto width = WidthInPixels(box)) {
        // A table can't be narrower than its words.
        const double least = IsTable(box) ? InnerWidthsOf(box, graphics).least : 0;
        return {std::max(*width, least), std::max(*width, least)};
    }
    ContentWidths widths = InnerWidthsOf(box, graphics);
    const double sides = margins + box.ActualBorderLeftWidth() + box.ActualBorderRightWidth() +
                         (IsTable(box) ? 0 : box.ActualPaddingLeft() + box.ActualPaddingRight());
    return {widths.least + sides, widths.most + sides};
}

}  // namespace

ContentWidths InnerWidthsOf(CssBox& box, RGraphics& graphics) {
    if (IsTable(box)) return TableColumns(box, graphics).Widths();
    if (HoldsOnlyBlocks(box)) return WidthsOfChildren(box, graphics);
    return WidthsOf(CollectInlineItems(box, {}, graphics));
}

ContentWidths OuterWidthsOf(CssBox& box, RGraphics& graphics) {
    const unsigned pass = box.Page()->layoutPass;
    if (const ContentWidths* known = box.layout.widths.Find(pass)) return *known;
    return box.layout.widths.Keep(pass, WorkOut(box, graphics));
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
