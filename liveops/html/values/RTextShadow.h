#pragma once

#include <string>

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

// A shadow beside a text, or a line around it.
struct RTextShadow {
    bool outline = false;
    // As the page writes it.
    std::string color;
    // How far the shadow lies off, or how thick the outline is.
    float x = 0, y = 0;

    friend bool operator==(const RTextShadow&, const RTextShadow&) = default;
};

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
