#pragma once

#include "liveops/html/adapter/RAdapter.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

// Gives pages what the game has: its font, whatever they ask for, its way to read pictures, and its icons.
class ScreenAdapter : public RAdapter {
public:
    RFontPtr CreateFont(std::string_view family, double size, RFontStyle style) override;
    ImageReader GetImageReader() const override;
    // In the player's browser. Nothing else on the device can be opened from a page.
    void OpenLink(std::string_view address) override;
    bool CopiesImages() const override { return false; }
    void SetToClipboard(std::string_view text) override;
    void SetToClipboard(const RClipboardData& selection) override { SetToClipboard(selection.plainText); }
    // Among the player's own files.
    void SaveToFile(const RImagePtr& image, std::string_view name, std::string_view extension) override;
    RImagePtr GetLoadingImage() override;
    RImagePtr GetLoadingFailedImage() override;
};

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
