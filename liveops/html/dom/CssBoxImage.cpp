#include "liveops/html/dom/CssBoxImage.h"

#include <cmath>

#include "liveops/html/container/HtmlContainerInt.h"
#include "liveops/html/css/CssLength.h"
#include "liveops/html/layout/CssLayoutEngine.h"
#include "liveops/html/paint/PictureBox.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {
namespace {

bool IsInPixels(std::string_view text) {
    const CssLength length(text);
    return !length.HasError() && length.Unit() == CssUnit::Pixels && length.Number() > 0;
}

}  // namespace

CssBoxImage::CssBoxImage(std::shared_ptr<PageContext> page, HtmlTag tag)
    : CssBox(std::move(page), std::move(tag)) {
    Words().emplace_back(*this);
}

std::string_view CssBoxImage::PictureAddress() const {
    const std::string_view content = Get(CssProperty::Content);
    return content.empty() || content == "normal" ? Src() : content;
}

void CssBoxImage::ShowAsMissing() {
    SetAllBorders("solid", "2px", "#A0A0A0");
    Set(CssProperty::BorderBottomColor, "#E3E3E3");
    Set(CssProperty::BorderRightColor, "#E3E3E3");
}

bool CssBoxImage::HasItsSize() const {
    return IsInPixels(Get(CssProperty::Width)) && IsInPixels(Get(CssProperty::Height));
}

void CssBoxImage::Load() {
    if (imageLoadHandler || HtmlContainer() == nullptr || !IsAddressKnown()) return;
    imageLoadHandler = std::make_shared<ImageLoadHandler>(*HtmlContainer(),
                                                          [this](bool later) { OnLoadImageComplete(later); });
    imageLoadHandler->LoadImage(PictureAddress(), *this);
}

void CssBoxImage::OnLoadImageComplete(bool later) {
    CssRect::Picture& picture = FirstWord().Image();
    picture.image = imageLoadHandler->Image();
    picture.part = imageLoadHandler->Rectangle();
    if (!picture.image) ShowAsMissing();
    // One that comes while the page is laid out is in time.
    if (!later && HtmlContainer()->settings.avoidImagesLateLoading) return;
    HtmlContainer()->RequestRefresh(!HasItsSize());
}

void CssBoxImage::MeasureWordsSize(RGraphics& graphics) {
    const bool loadsNow = HtmlContainer() != nullptr && (HtmlContainer()->settings.avoidAsyncImagesLoading ||
                                                         HtmlContainer()->settings.avoidImagesLateLoading);
    if (loadsNow) Load();
    MeasureWordSpacing(graphics);
    CssLayoutEngine::MeasureImageSize(FirstWord());
}

// As a block it is still no wider than its picture.
void CssBoxImage::PerformLayoutImp(RGraphics& graphics) {
    layout.marginBelow = CollapsingMargin::Of(ActualMarginBottom());
    MeasureWordsSize(graphics);
    RRect& picture = FirstWord().rectangle;
    picture.x = ClientLeft();
    picture.y = Location().y;
    const double sides =
        ActualBorderLeftWidth() + ActualPaddingLeft() + ActualPaddingRight() + ActualBorderRightWidth();
    SetSize({picture.width + sides, picture.height});
}

void CssBoxImage::PaintImp(const Painting& painting) {
    Load();
    const RRect area = PaintFrameOfPicture(painting, *this);
    if (FirstWord().Image().image) {
        PaintPicture(painting, FirstWord(), area);
    } else if (imageLoadHandler && imageLoadHandler->IsComplete()) {
        DrawImageErrorIcon(painting, area);
    } else {
        DrawImageLoadingIcon(painting, area);
    }
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
