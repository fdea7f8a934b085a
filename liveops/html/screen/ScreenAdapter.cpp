#include "liveops/html/screen/ScreenAdapter.h"

#include "liveops/html/screen/ScreenFont.h"
#include "liveops/html/screen/ScreenImage.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

RFontPtr ScreenAdapter::CreateFont(std::string_view, double size, RFontStyle style) {
    return std::make_shared<ScreenFont>(size, style);
}

RImagePtr ScreenAdapter::ImageFromBytes(std::span<const std::uint8_t> bytes) {
    auto picture = Engine::Picture::FromPng(bytes);
    return picture ? std::make_shared<ScreenImage>(std::move(*picture)) : nullptr;
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
