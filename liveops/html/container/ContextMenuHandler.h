#pragma once

#include "liveops/html/adapter/RControl.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

class CssBox;
class CssRect;
class HtmlContainerInt;

// Offers what can be done with what lies under the pointer: a link, a picture, selected text, the whole page.
// What isn't there is none.
void ShowContextMenu(RControl& parent, HtmlContainerInt& container, CssRect* word, CssBox* link);

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
