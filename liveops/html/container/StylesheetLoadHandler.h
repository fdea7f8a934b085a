#pragma once

#include <memory>

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

class CssBox;
class CssData;
class HtmlContainerInt;

// The default sheet with those that a page links to: the program gives their text, or they lie beside the
// page. None for a page without links to any.
std::shared_ptr<const CssData> LoadStylesheets(HtmlContainerInt& container, const CssBox& root);

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
