#pragma once

#include <memory>

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

// A picture as its surface keeps it. Those who show it share it.
class RImage {
public:
    virtual ~RImage() = default;

    // In its own pixels.
    virtual double Width() const = 0;
    virtual double Height() const = 0;
};

using RImagePtr = std::shared_ptr<const RImage>;

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
