#pragma once

#include <string>
#include <string_view>

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

// A number as a list writes it in one of its styles ("lower-roman", "hebrew", ...), in any letters of the
// name; capital Latin letters for a style that nobody knows. Numbers that a style has no signs for are empty.
std::string ConvertToAlphaNumber(int number, std::string_view style);

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
