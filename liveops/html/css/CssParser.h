#pragma once

#include <string>
#include <string_view>

#include "liveops/html/css/CssData.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

// Reads style sheets. What can't be read is passed over, and the rest counts.
namespace CssParser {

// Adds the rules of a sheet. `media` is what the page is shown on: "portrait" or "landscape" takes the @media
// rules for that alone, "all" takes them all but those for paper. They win over the sheet's other rules.
void ParseStyleSheet(CssData& cssData, std::string_view styleSheet, std::string_view media = "all");

// Whether a sheet or a rule that asks for this is for a medium. One for paper is for "print".
bool Concerns(std::string_view query, std::string_view media);

// What stands between the braces of a rule, or in an element's style.
CssDeclarations ParseDeclarations(std::string_view body);

// The first of a list of families.
std::string ParseFontFamily(std::string_view value);

}  // namespace CssParser
}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
