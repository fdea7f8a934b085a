#include "liveops/html/dom/CssBoxHr.h"

#include <algorithm>

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

CssBoxHr::CssBoxHr(std::shared_ptr<PageContext> page, HtmlTag tag) : CssBox(std::move(page), std::move(tag)) {
    Set(CssProperty::Display, "block");
}

void CssBoxHr::PerformLayoutImp(RGraphics&) {
    constexpr double thinnest = 2;
    const double borders = ActualBorderTopWidth() + ActualBorderBottomWidth();
    double height = ActualHeight() >= 1 ? ActualHeight() : borders >= 1 ? borders : thinnest;
    const bool isSeen =
        ActualBorderTopWidth() >= 1 || ActualBorderBottomWidth() >= 1 || ActualBackgroundColor().A() > 0;
    if (height <= thinnest && !isSeen) {
        for (const CssProperty style : {CssProperty::BorderTopStyle, CssProperty::BorderBottomStyle}) {
            Set(style, "solid");
        }
        for (const CssProperty width : {CssProperty::BorderTopWidth, CssProperty::BorderBottomWidth}) {
            Set(width, "1px");
        }
    }
    // The lower border would lie on the upper one.
    if (height < ActualBorderTopWidth() + ActualBorderBottomWidth()) Set(CssProperty::BorderBottomWidth, "0");
    height += ActualPaddingTop() + ActualPaddingBottom();
    SetSize({Size().width, height});
    layout.marginBelow = CollapsingMargin::Of(ActualMarginBottom());
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
