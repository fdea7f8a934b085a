#pragma once

#include <string_view>

#include "liveops/html/values/RColor.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

// The colours that pages call by name, in whatever letters. Empty for what is no colour's name.
RColor FindNamedColor(std::string_view name);

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
