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

protected:
    virtual std::string_view PictureAddress() const;
    // Until then the picture is on its way.
    virtual bool IsAddressKnown() const { return true; }
    // A sunken frame says that something should be here.
    void ShowAsMissing();
    // Whatever its picture is like.
    bool HasItsSize() const;

private:
    void Load();
    void OnLoadImageComplete(bool later);

    std::shared_ptr<ImageLoadHandler> imageLoadHandler;
};

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
