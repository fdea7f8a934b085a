#pragma once

#include <string_view>

#include "liveops/html/css/CssBlock.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

// Adds what a declaration says: a name can stand for several properties at once, as "margin" does for four.
// What isn't known or makes no sense adds nothing.
void AddProperty(CssDeclarations& properties, std::string_view name, std::string_view value);

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
