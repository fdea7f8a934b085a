/*
 * Answers what a page asks of its surroundings: fonts, pictures, links, the clipboard and saved
 * files. The fonts and pictures made here are ScreenFont, PageImage and GameImage, and
 * ScreenGraphics casts to these types without a check, so no other kinds may be handed out for
 * drawing on the screen.
 */
#include "liveops/html/screen/ScreenAdapter.h"

#include <filesystem>
#include <stdexcept>

#include "engine/frame/Outside.h"
#include "engine/storage/Files.h"
#include "liveops/html/screen/ScreenFont.h"
#include "liveops/html/screen/ScreenImage.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

RFontPtr ScreenAdapter::CreateFont(std::string_view, double size, RFontStyle style) {
    return std::make_shared<ScreenFont>(size, style);
}

RAdapter::ImageReader ScreenAdapter::GetImageReader() const {
    // Bytes that give no picture end as a null image, not as an exception. The reader captures
    // nothing, so it may outlive this adapter.
    return [](std::span<const std::uint8_t> bytes) -> RImagePtr {
        auto picture = Engine::Picture::From(bytes);
        return picture ? std::make_shared<PageImage>(std::move(*picture)) : nullptr;
    };
}

void ScreenAdapter::OpenLink(std::string_view address) {
    if (address.starts_with("https://")) Engine::Outside::Current().OpenPage(std::string(address));
}

void ScreenAdapter::SetToClipboard(std::string_view text) {
    Engine::Outside::Current().Copy(std::string(text));
}

void ScreenAdapter::SaveToFile(const RImagePtr& image, std::string_view name, std::string_view) {
    // Only a PageImage has content of its own to write; a GameImage or a null image ends in the
    // exception.
    const auto* const picture = dynamic_cast<const PageImage*>(image.get());
    if (picture == nullptr) throw std::invalid_argument("This picture is the game's own");
    // stem() takes away folders and the last extension, so "a/b/cat.jpg" becomes
    // "pictures/cat.png".
    const std::filesystem::path file =
        Engine::Files::Current().PathOf("pictures/" + std::filesystem::path(name).stem().string() + ".png");
    std::filesystem::create_directories(file.parent_path());
    if (const auto written = picture->Content().WritePng(file); !written) {
        throw std::runtime_error(Engine::Describe(written.error()));
    }
    // So that the player sees where it is.
    Engine::Outside::Current().OpenPage("file://" + file.string());
}

// Their frames leave them this much room.
RImagePtr ScreenAdapter::GetLoadingImage() {
    return std::make_shared<GameImage>("ui/page-loading", RSize{11, 12});
}
RImagePtr ScreenAdapter::GetLoadingFailedImage() {
    return std::make_shared<GameImage>("ui/page-missing", RSize{13, 13});
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
