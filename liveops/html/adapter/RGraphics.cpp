#include "liveops/html/adapter/RGraphics.h"

#include <stdexcept>

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

void RGraphics::Push(const Clip& clip) {
    clips.push_back(clip);
    SetClip(clip);
}

void RGraphics::PopClip() {
    if (clips.size() < 2) throw std::logic_error("no clip was pushed");
    clips.pop_back();
    SetClip(clips.back());
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
