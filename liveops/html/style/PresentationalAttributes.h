#pragma once

#include "liveops/html/dom/CssBox.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

// Attributes say how an element looks, too: <td width="60%" bgcolor="#ffcc99">. Those of a table can reach
// its cells.
void TranslateAttributes(CssBox& box);

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
