#include "liveops/html/layout/CssLayoutEngine.h"

#include <algorithm>
#include <string_view>

#include "liveops/html/adapter/RImage.h"
#include "liveops/html/css/CssLength.h"
#include "liveops/html/dom/CssBox.h"
#include "liveops/html/layout/BoxLayout.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {
namespace {

// Of a picture that nobody knows yet.
constexpr double unknownWidth = 20, unknownShape = 1.14f;

// A length in pixels or, where shares count, a share of the room around; 0 for anything else.
double ParseSize(std::string_view text, double room) {
    const CssLength length(text);
    if (length.HasError() || length.Number() <= 0) return 0;
    if (length.IsPercentage()) return std::min(length.Number() * room, longestLength);
    return length.Unit() == CssUnit::Pixels ? std::min(length.Number(), longestLength) : 0;
}

double LowestIn(const CssBox& box) {
    double lowest = 0;
    for (const CssLineBox& line : box.layout.lineBoxes.lines) lowest = std::max(lowest, line.area.Bottom());
    for (const auto& child : box.Boxes()) {
        if (child->Get(CssProperty::Display) != "none" && !child->IsInline()) {
            lowest = std::max(lowest, child->ActualBottom() + child->ActualMarginBottom());
        }
    }
    return lowest;
}

}  // namespace

void CssLayoutEngine::MeasureImageSize(CssRect& imageWord) {
    const CssBox& box = imageWord.OwnerBox();
    const CssRect::Picture& picture = imageWord.Image();
    RSize natural;
    if (picture.image) {
        natural = picture.part.IsEmpty() ? RSize{picture.image->Width(), picture.image->Height()}
                                         : picture.part.Size();
    }
    const double room = box.ContainingWidth();
    const double givenHeight = ParseSize(box.Get(CssProperty::Height), 0);
    const double givenWidth = ParseSize(box.Get(CssProperty::Width), room);
    const double widest = ParseSize(box.Get(CssProperty::MaxWidth), room);
    const bool isKnown = natural.width > 0 && natural.height > 0;
    const double shape = isKnown ? natural.height / natural.width : unknownShape;

    double width = givenWidth;
    if (width == 0) width = givenHeight > 0 ? givenHeight / shape : isKnown ? natural.width : unknownWidth;
    if (widest > 0) width = std::min(width, widest);
    double height = givenHeight;
    if (height == 0) height = width * shape;

    imageWord.rectangle.width = width;
    imageWord.rectangle.height = height + box.ActualBorderTopWidth() + box.ActualBorderBottomWidth() +
                                 box.ActualPaddingTop() + box.ActualPaddingBottom();
}

void CssLayoutEngine::ApplyCellVerticalAlignment(CssBox& cell) {
    const std::string_view align = cell.Get(CssProperty::VerticalAlign);
    if (align != "middle" && align != "bottom") return;
    const double lowest = LowestIn(cell);
    if (lowest == 0) return;
    const double room = cell.ClientBottom() - lowest, shift = align == "middle" ? room / 2 : room;
    const RPoint place = cell.Location();
    OffsetBox(cell, 0, shift);
    cell.SetLocation(place);
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
