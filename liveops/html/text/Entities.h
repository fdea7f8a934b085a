#pragma once

#include <cstddef>
#include <string>
#include <string_view>

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

// Letters that markup writes as &name; or by number: &#65; and &#x41;. What isn't one stays as it is.
std::string DecodeHtml(std::string_view text);
// Behind the one that begins with the & here; here when none does.
std::size_t EndOfReference(std::string_view text, std::size_t at);
// The way back, for those letters that markup needs for itself.
std::string EncodeHtml(std::string_view text);

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
