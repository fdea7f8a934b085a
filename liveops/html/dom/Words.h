#pragma once

#include <string_view>
#include <vector>

#include "liveops/html/dom/CssRect.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

// Cuts a box's text into the pieces that lines are made of. A line may break between any two of them: after a
// blank or a hyphen, and around each letter of the scripts that write without blanks.
std::vector<CssRect> CutIntoWords(CssBox& owner, std::string_view text);

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
