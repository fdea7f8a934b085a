#pragma once

#include <string>
#include <string_view>

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

// Letters that markup writes as &name; or by number: &#65; and &#x41;. What isn't one stays as it is.
std::string DecodeHtml(std::string_view text);
// The way back, for those letters that markup needs for itself.
std::string EncodeHtml(std::string_view text);

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
