#pragma once

#include <optional>

#include "liveops/html/css/CssData.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

class CssBox;
class HtmlContainerInt;

// The sheets that a page links to: the program gives their text, or they lie beside the page. None for a page
// without links to any.
std::optional<CssData> LoadStylesheets(HtmlContainerInt& container, const CssBox& root);

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
