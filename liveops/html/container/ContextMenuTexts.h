#pragma once

#include <string_view>

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

// What a page's menu says.
struct ContextMenuTexts {
    std::string_view selectAll, copy, copyLink, openLink, copyImageLink, copyImage, saveImage, openVideo,
        copyVideoUrl;

    // In a language by its tag ("de-AT"), or in English.
    static const ContextMenuTexts& In(std::string_view language);
};

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
