#pragma once

#include "liveops/html/values/Geometry.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

class HtmlContainerInt;
class RAdapter;

// What all boxes of one page share.
struct PageContext {
    // Of the view that shows the page, in whole pixels: vw and vh are hundredths of it.
    int canvasWidth = 0, canvasHeight = 0;
    // Has the fonts with their measures. A page that is only read, not laid out, has none.
    RAdapter* adapter = nullptr;
    // Lays out and shows the page, if anybody does.
    HtmlContainerInt* container = nullptr;
    // A place given in per cent is a share of this.
    RSize pageSize;
    // Counts layouts, so that boxes know what they remember from the latest.
    unsigned layoutPass = 0;
};

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
