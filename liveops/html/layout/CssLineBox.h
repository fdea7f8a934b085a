#pragma once

#include <span>
#include <vector>

#include "liveops/html/values/Geometry.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

class CssRect;

// One line of a text.
struct CssLineBox {
    // What stands on it, in the order of the text.
    std::span<CssRect* const> words;
    // As wide as what stands on it, and as high as the tallest of that.
    RRect area;
    // Where its letters stand.
    double baseline = 0;
};

// The lines of a box whose content is text.
struct CssLineBoxes {
    std::vector<CssRect*> words;
    std::vector<CssLineBox> lines;
};

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
