#include "liveops/html/layout/BoxLayout.h"

#include <algorithm>
#include <utility>

#include "liveops/html/container/HtmlContainerInt.h"
#include "liveops/html/dom/CssBox.h"
#include "liveops/html/layout/BlockMargins.h"
#include "liveops/html/layout/BlockStack.h"
#include "liveops/html/layout/BoxKinds.h"
#include "liveops/html/layout/CssLayoutEngineTable.h"
#include "liveops/html/layout/LineLayout.h"
#include "liveops/html/layout/ListMarker.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {
namespace {

// What the style says is the least, and all there is where nothing may stick out.
void ApplyHeight(CssBox& box) {
    const double height = box.ActualHeight();
    if (height <= 0) return;
    const bool isCut = box.Get(CssProperty::Overflow) == "hidden" && !IsTable(box) &&
                       box.Get(CssProperty::Display) != "table-cell";
    box.SetSize({box.Size().width, isCut ? height : std::max(box.Size().height, height)});
}

}  // namespace

void CssBox::PerformLayoutImp(RGraphics& graphics) {
    layout.lineBoxes = {};
    layout.rectangles.clear();
    layout.marginBelow = CollapsingMargin::Of(ActualMarginBottom());
    if (IsTable(*this)) {
        CssLayoutEngineTable::PerformLayout(graphics, *this);
    } else {
        BlockStack stack(*this, graphics);
        if (HoldsOnlyBlocks(*this)) {
            for (const auto& child : Boxes()) stack.Add(*child);
        } else {
            LineLayout(*this, stack, graphics).Run();
        }
        stack.Finish();
    }
    ApplyHeight(*this);
    PlaceListMarker(*this, graphics);
}

// Once is enough: neither letters nor their font change.
void CssBox::MeasureWordsSize(RGraphics& graphics) {
    if (std::exchange(layout.wordsSizeMeasured, true)) return;
    const RFont& font = ActualFont();
    for (CssRect& word : Words()) {
        word.rectangle.width = word.IsLineBreak() ? 0 : graphics.MeasureString(word.Text(), font).width;
        word.rectangle.height = font.Height();
    }
}

void PerformLayout(CssBox& box, RGraphics& graphics) {
    ReportingErrors(box.HtmlContainer(), HtmlRenderErrorType::Layout, "Exception in box layout",
                    [&] { box.PerformLayoutImp(graphics); });
}

void PerformLayoutAsPiece(CssBox& box, RPoint place, double containingWidth, double width,
                          RGraphics& graphics) {
    FitWidth(box, containingWidth);
    const double margins = box.ActualMarginLeft() + box.ActualMarginRight();
    const std::string_view own = box.Get(CssProperty::Width);
    if (own.empty() || own == "auto") box.SetSize({std::max(0.0, width - margins), 0});
    if (box.Get(CssProperty::Position) == "fixed") place = box.FixedPlace();
    box.SetLocation({place.x + box.ActualMarginLeft(), place.y + box.ActualMarginTop()});
    PerformLayout(box, graphics);
}

void OffsetBox(CssBox& box, double x, double y) {
    if (x == 0 && y == 0) return;
    const auto offset = [x, y](RRect& area) {
        area.x += x;
        area.y += y;
    };
    if (box.Get(CssProperty::Position) == "fixed") return;
    box.SetLocation({box.Location().x + x, box.Location().y + y});
    for (CssRect& word : box.Words()) offset(word.rectangle);
    for (RRect& area : box.layout.rectangles) offset(area);
    for (CssLineBox& line : box.layout.lineBoxes.lines) {
        offset(line.area);
        line.baseline += y;
    }
    if (box.layout.marker) offset(box.layout.marker->rectangle);
    for (const auto& child : box.Boxes()) OffsetBox(*child, x, y);
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
