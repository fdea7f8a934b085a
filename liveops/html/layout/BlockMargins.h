#pragma once

#include "liveops/html/layout/BoxLayoutState.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

class CssBox;

// Gives a block its width within the room that it has.
void FitWidth(CssBox& box, double containingWidth);

// Nothing lies between its upper margin and that of its first box, or its lower margin and that of its last.
bool IsOpenAbove(const CssBox& box);
bool IsOpenBelow(const CssBox& box);

// Of a box that has its width.
const BoxLayoutState::Margins& MarginsOf(CssBox& box);

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
