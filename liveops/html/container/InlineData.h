#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

// The bytes of a picture that a page carries in an address: "data:image/png;base64,...". None when it carries
// something else.
std::optional<std::string> ReadInlineImage(std::string_view address);

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
