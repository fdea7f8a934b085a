#pragma once

#include <optional>

#include "liveops/html/css/CssData.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

class CssBox;
class HtmlContainerInt;
class WebStylesheets;

// The sheets that a page links to: the program gives them, or they lie beside the page or on the web. None
// for a page without links to any.
std::optional<CssData> LoadStylesheets(HtmlContainerInt& container, WebStylesheets& web, const CssBox& root);

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
