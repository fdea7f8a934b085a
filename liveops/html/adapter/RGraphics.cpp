#include "liveops/html/adapter/RGraphics.h"

#include <stdexcept>
#include <utility>

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

void RGraphics::Push(Clip clip) {
    clips.push_back(std::move(clip));
    SetClip(clips.back());
}

void RGraphics::PopClip() {
    if (clips.size() < 2) throw std::logic_error("no clip was pushed");
    clips.pop_back();
    SetClip(clips.back());
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
