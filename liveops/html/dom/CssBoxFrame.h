#pragma once

#include <string>

#include "engine/core/Handle.h"
#include "liveops/html/dom/CssBoxImage.h"
#include "liveops/html/dom/VideoService.h"

namespace Engine {
struct WebAnswer;
}

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

// An <iframe>. It never shows another page. Of a video that its service knows it shows picture and title, and
// leads there; of anything else only that something is missing.
class CssBoxFrame final : public CssBoxImage, public Engine::Handled {
public:
    CssBoxFrame(std::shared_ptr<PageContext> page, HtmlTag tag);

    bool IsVideo() const override { return service != nullptr; }
    bool IsClickable() const override { return true; }
    std::string_view HrefLink() const override { return video.linkUrl.empty() ? Src() : video.linkUrl; }

    void MeasureWordsSize(RGraphics& graphics) override;
    void PaintImp(const Painting& painting) override;

protected:
    std::string_view PictureAddress() const override { return video.imageUrl; }
    bool IsAddressKnown() const override { return !IsVideo() || isAnswered; }

private:
    // Once, when the page is laid out and won't be read again.
    void Ask();
    void Take(const Engine::WebAnswer& answer);
    void DrawTitle(const Painting& painting, const RRect& area) const;
    static void DrawPlaySign(const Painting& painting, const RRect& area);

    const VideoService* service;
    VideoData video;
    bool isAsked = false, isAnswered = false;
};

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
