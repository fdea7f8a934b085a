#pragma once

#include "liveops/html/container/HtmlContainerInt.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

// Sizes of a page for whoever makes room for it. A side of 0 sets no limit. The page is laid out afterwards.

// In whole pixels; what doesn't fit shows in part.
RSize MeasureHtmlByRestrictions(RGraphics& graphics, HtmlContainerInt& page, RSize minSize, RSize maxSize);

// Which sides follow what the page says.
enum class AutoSize { None, Height, Both };

// Of a control that has `size` and shows the page.
RSize Layout(RGraphics& graphics, HtmlContainerInt& page, RSize size, RSize minSize, RSize maxSize,
             AutoSize autoSize);

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
