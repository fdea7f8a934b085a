#include "liveops/html/screen/ScreenAdapter.h"

#include "engine/frame/Outside.h"
#include "liveops/html/screen/ScreenFont.h"
#include "liveops/html/screen/ScreenImage.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

RFontPtr ScreenAdapter::CreateFont(std::string_view, double size, RFontStyle style) {
    return std::make_shared<ScreenFont>(size, style);
}

RAdapter::ImageReader ScreenAdapter::GetImageReader() const {
    return [](std::span<const std::uint8_t> bytes) -> RImagePtr {
        auto picture = Engine::Picture::FromPng(bytes);
        return picture ? std::make_shared<PageImage>(std::move(*picture)) : nullptr;
    };
}

void ScreenAdapter::OpenLink(std::string_view address) {
    if (address.starts_with("https://")) Engine::Outside::Current().OpenPage(std::string(address));
}

// Their frames leave them this much room.
RImagePtr ScreenAdapter::GetLoadingImage() {
    return std::make_shared<GameImage>("ui/page-loading", RSize{11, 12});
}
RImagePtr ScreenAdapter::GetLoadingFailedImage() {
    return std::make_shared<GameImage>("ui/page-missing", RSize{13, 13});
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
