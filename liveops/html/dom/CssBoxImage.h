#pragma once

#include <memory>

#include "liveops/html/container/ImageLoadHandler.h"
#include "liveops/html/dom/CssBox.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

// An <img>: stands in a text like a word. Until its picture is there it shows that one is coming, and if none
// comes, that one is missing.
class CssBoxImage : public CssBox {
public:
    CssBoxImage(std::shared_ptr<PageContext> page, HtmlTag tag);

    void PerformLayoutImp(RGraphics& graphics) override;
    void MeasureWordsSize(RGraphics& graphics) override;
    void PaintImp(const Painting& painting) override;

private:
    void Load(std::string_view source);
    void OnLoadImageComplete(bool later);

    std::shared_ptr<ImageLoadHandler> imageLoadHandler;
};

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
