#include "liveops/html/layout/BlockMargins.h"

#include <algorithm>

#include "liveops/html/css/CssValueParser.h"
#include "liveops/html/dom/CssBox.h"
#include "liveops/html/layout/BoxKinds.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {
namespace {

// Margins don't leave a box that is a world of its own: a cell, what stands in a text, the page itself.
bool LetsMarginsOut(const CssBox& box) {
    const std::string_view display = box.Get(CssProperty::Display);
    return box.ParentBox() != nullptr && (display == "block" || display == "list-item") && IsInFlow(box) &&
           box.Get(CssProperty::Overflow) != "hidden";
}

bool IsHeightFree(const CssBox& box) {
    const std::string_view height = box.Get(CssProperty::Height);
    return height.empty() || height == "auto" || box.ActualHeight() <= 0;
}

// Words, pictures and line ends make lines.
bool MakesLines(const CssBox& box) {
    if (!IsInFlow(box)) return false;
    if (!box.Words().empty() || box.IsBrElement() || box.Get(CssProperty::Display) != "inline") return true;
    return std::ranges::any_of(box.Boxes(), [](const auto& child) { return MakesLines(*child); });
}

bool HasMark(const CssBox& box) {
    return box.Get(CssProperty::Display) == "list-item" && box.Get(CssProperty::ListStyleType) != "none";
}

// Its first boxes' margins meet its own, up to the first that holds something.
BoxLayoutState::Margins WorkOut(CssBox& box) {
    BoxLayoutState::Margins margins{CollapsingMargin::Of(box.ActualMarginTop())};
    if (!IsOpenAbove(box)) return margins;
    margins.isEmpty = box.Words().empty() && !box.IsNamed("hr");
    for (auto child = box.Boxes().begin(); margins.isEmpty && child != box.Boxes().end(); ++child) {
        if (!IsInFlow(**child)) continue;
        if (!IsBlockLevel(**child)) {
            margins.isEmpty = !MakesLines(**child);
            continue;
        }
        FitWidth(**child, box.AvailableWidth());
        const BoxLayoutState::Margins& ofChild = MarginsOf(**child);
        margins.above.Meet(ofChild.above);
        margins.isEmpty = ofChild.isEmpty;
    }
    margins.isEmpty = margins.isEmpty && IsOpenBelow(box) && !HasMark(box);
    if (margins.isEmpty) margins.above.Meet(CollapsingMargin::Of(box.ActualMarginBottom()));
    return margins;
}

}  // namespace

void FitWidth(CssBox& box, double containingWidth) {
    box.SetContainingWidth(containingWidth);
    const std::string_view text = box.Get(CssProperty::Width);
    const double width = text.empty() || text == "auto"
                             ? containingWidth
                             : CssValueParser::ParseLength(text, containingWidth, box);
    box.SetSize({std::max(0.0, width - box.ActualMarginLeft() - box.ActualMarginRight()), 0});
}

bool IsOpenAbove(const CssBox& box) {
    return LetsMarginsOut(box) && box.ActualBorderTopWidth() == 0 && box.ActualPaddingTop() == 0;
}

bool IsOpenBelow(const CssBox& box) {
    return LetsMarginsOut(box) && box.ActualBorderBottomWidth() == 0 && box.ActualPaddingBottom() == 0 &&
           IsHeightFree(box);
}

const BoxLayoutState::Margins& MarginsOf(CssBox& box) {
    const unsigned pass = box.Page()->layoutPass;
    if (const BoxLayoutState::Margins* known = box.layout.margins.Find(pass)) return *known;
    return box.layout.margins.Keep(pass, WorkOut(box));
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
