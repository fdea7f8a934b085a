#pragma once

#include "liveops/html/dom/CssBox.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

// An <hr>: a line across the page, which is there whatever its style leaves of it.
class CssBoxHr : public CssBox {
public:
    CssBoxHr(std::shared_ptr<PageContext> page, HtmlTag tag);

    void PerformLayoutImp(RGraphics& graphics) override;
};

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
