#include "liveops/html/layout/BlockStack.h"

#include "liveops/html/dom/CssBox.h"
#include "liveops/html/layout/BlockMargins.h"
#include "liveops/html/layout/BoxKinds.h"
#include "liveops/html/layout/BoxLayout.h"
#include "liveops/html/layout/ContentWidths.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {
namespace {

// A rule without margins still keeps off the text above it.
double GapAbove(const CssBox& box, CollapsingMargin margin) {
    const double gap = margin.Size();
    return gap < 0.1 && box.IsNamed("hr") ? box.GetEmHeight() * static_cast<double>(1.1f) : gap;
}

}  // namespace

BlockStack::BlockStack(CssBox& parent, RGraphics& graphics)
    : parent(parent),
      graphics(graphics),
      bottom(parent.ClientTop()),
      isAtTop(IsOpenAbove(parent)),
      counter(parent) {}

void BlockStack::Add(CssBox& box) {
    const std::string_view display = box.Get(CssProperty::Display);
    if (display == "none") return;
    if (display == "list-item") box.layout.listNumber = counter.Next();
    const double room = parent.AvailableWidth();
    if (box.Get(CssProperty::Position) == "fixed") {
        box.SetContainingWidth(room);
        const double width = OuterWidthsOf(box, graphics).In(room);
        return PerformLayoutAsPiece(box, {}, room, width, graphics);
    }
    FitWidth(box, room);

    const bool takesRoom = IsInFlow(box);
    const auto [above, isEmpty] = MarginsOf(box);
    CollapsingMargin gap = between;
    gap.Meet(above);
    const bool meetsParent = isAtTop && takesRoom;
    box.SetLocation(
        {parent.ClientLeft() + box.ActualMarginLeft(), bottom + (meetsParent ? 0 : GapAbove(box, gap))});
    PerformLayout(box, graphics);
    if (!takesRoom) return;
    if (isEmpty) {
        if (!isAtTop) between = gap;
        return;
    }
    bottom = box.ActualBottom();
    between = box.layout.marginBelow;
    isAtTop = false;
}

double BlockStack::BeginLine() {
    bottom += between.Size();
    between = {};
    isAtTop = false;
    return bottom;
}

void BlockStack::Finish() {
    if (IsOpenBelow(parent)) {
        parent.layout.marginBelow.Meet(between);
    } else {
        bottom += between.Size();
    }
    parent.SetActualBottom(bottom + parent.ActualPaddingBottom() + parent.ActualBorderBottomWidth());
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
