#pragma once

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

// What layout remembers about a box.
struct BoxLayoutState {
    bool wordsSizeMeasured = false;
};

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
