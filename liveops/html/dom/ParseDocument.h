#pragma once

#include <memory>
#include <string>

#include "liveops/html/dom/CssBox.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

// Reads a page into boxes, one for each element and one for each run of text between tags; nothing has a
// style yet. It takes whatever comes, and hides as little as it can: what was never closed ends with what is
// around it, and a sign that begins no tag is text.
std::unique_ptr<CssBox> ParseDocument(std::string source, std::shared_ptr<PageContext> page = nullptr);

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
