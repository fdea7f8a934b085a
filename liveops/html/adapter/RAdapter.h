#pragma once

#include <cstdint>
#include <span>
#include <string_view>

#include "liveops/html/adapter/FontsHandler.h"
#include "liveops/html/adapter/RControl.h"
#include "liveops/html/adapter/RImage.h"
#include "liveops/html/values/RColor.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

// What pages need from the program that shows them. It outlives them all.
class RAdapter {
public:
    RAdapter() : fonts(*this) {}
    virtual ~RAdapter() = default;
    RAdapter(const RAdapter&) = delete;
    RAdapter& operator=(const RAdapter&) = delete;

    FontsHandler& Fonts() { return fonts; }
    RFontPtr GetFont(std::string_view family, double size, RFontStyle style) {
        return fonts.GetCachedFont(family, size, style);
    }
    // Points for the size. None where the family has no such style.
    virtual RFontPtr CreateFont(std::string_view family, double size, RFontStyle style) = 0;

    // Returns none when the bytes are no picture. Another thread may still be reading one when the page and
    // its adapter are gone.
    using ImageReader = RImagePtr (*)(std::span<const std::uint8_t> bytes);
    virtual ImageReader GetImageReader() const = 0;
    // Shown in place of pictures that are on their way, or that never came. There may be none.
    virtual RImagePtr GetLoadingImage() { return nullptr; }
    virtual RImagePtr GetLoadingFailedImage() { return nullptr; }

    // Whether its clipboard takes pictures.
    virtual bool CopiesImages() const { return true; }
    // These throw where the program has no such thing.
    virtual void OpenLink(std::string_view address);
    virtual void SetToClipboard(std::string_view text);
    virtual void SetToClipboard(const RClipboardData& selection);
    virtual void SetToClipboard(const RImagePtr& image);
    // Name and ending are what the player is offered.
    virtual void SaveToFile(const RImagePtr& image, std::string_view name, std::string_view extension);

private:
    FontsHandler fonts;
};

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
