#include "liveops/html/dom/CssBoxFrame.h"

#include <array>
#include <chrono>
#include <utility>

#include "engine/web/Web.h"
#include "liveops/html/adapter/RAdapter.h"
#include "liveops/html/adapter/RGraphics.h"
#include "liveops/html/container/HtmlContainerInt.h"
#include "liveops/html/paint/Painting.h"
#include "liveops/html/text/Letters.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {
namespace {

constexpr std::chrono::seconds patience{60};
constexpr RColor veil = RColor::FromBits(0xA0000000);

}  // namespace

CssBoxFrame::CssBoxFrame(std::shared_ptr<PageContext> page, HtmlTag tag)
    : CssBoxImage(std::move(page), std::move(tag)),
      service(FindVideoService(Src())) {
    if (!IsVideo()) ShowAsMissing();
}

void CssBoxFrame::MeasureWordsSize(RGraphics& graphics) {
    const bool isShown = HtmlContainer() != nullptr && HtmlContainer()->HasItsStylesheets();
    if (isShown && IsVideo() && Engine::Web::Exists() && !std::exchange(isAsked, true)) Ask();
    CssBoxImage::MeasureWordsSize(graphics);
}

void CssBoxFrame::Ask() {
    std::optional<std::string> address = service->DataAddressOf(Src());
    if (!address) {
        isAnswered = true;
        ShowAsMissing();
        return HtmlContainer()->ReportError(
            HtmlRenderErrorType::Iframe,
            "Failed to get " + ToSmall(service->name) + " video data: " + std::string(Src()));
    }
    Engine::WebRequest request;
    request.url = std::move(*address);
    request.timeout = patience;
    Engine::Web::Current().Send(std::move(request), Engine::Handle<CssBoxFrame>(this),
                                [this](const Engine::WebAnswer& answer) { Take(answer); });
}

void CssBoxFrame::Take(const Engine::WebAnswer& answer) {
    const auto report = [&](const std::string& problem, const Engine::Exception& error = {}) {
        HtmlContainer()->ReportError(HtmlRenderErrorType::Iframe, problem, error);
    };
    const std::string name(service->name);
    const auto page = HtmlContainer()->Page().lock();
    isAnswered = true;
    if (answer.status == 404) {
        video.title = "The video is not found, possibly removed by the user.";
    } else if (!answer.IsSuccess()) {
        report("Failed to load " + name + " video data", Engine::MakeError(answer.error));
    } else if (std::optional<VideoData> told = service->Read(answer.data)) {
        video = std::move(*told);
    } else {
        report("Failed to parse " + name + " video response");
    }
    if (video.imageUrl.empty()) ShowAsMissing();
    HtmlContainer()->RequestRefresh(!HasItsSize());
}

void CssBoxFrame::PaintImp(const Painting& painting) {
    CssBoxImage::PaintImp(painting);
    const RRect area = FirstWord().rectangle + painting.offset;
    DrawTitle(painting, area);
    if (IsVideo() && area.width > 70 && area.height > 50) DrawPlaySign(painting, area);
}

void CssBoxFrame::DrawTitle(const Painting& painting, const RRect& area) const {
    if (video.title.empty() || area.width <= 40 || area.height <= 40) return;
    const RFontPtr font = painting.adapter.GetFont("Arial", 9, RFontStyle::Regular);
    painting.graphics.DrawRectangle(veil, {area.x, area.y, area.width, GetEmHeight() + 7});
    painting.graphics.DrawString(video.title, *font, RColor::WhiteSmoke, {area.x + 3, area.y + 3},
                                 painting.graphics.MeasureString(video.title, *font), false);
}

void CssBoxFrame::DrawPlaySign(const Painting& painting, const RRect& area) {
    const RRect sign{area.x + (area.width - 60) / 2, area.y + (area.height - 40) / 2, 60, 40};
    painting.graphics.DrawRectangle(veil, sign);
    const std::array<RPoint, 3> triangle{
        {{sign.x + 21, sign.y + 30}, {sign.x + 21, sign.y + 10}, {sign.x + 41, sign.y + 20}}};
    painting.graphics.DrawPolygon(RColor::White, triangle);
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
