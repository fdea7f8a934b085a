/*
 * Lists a page's picture among the engine's sprites under a number counted across all PageImages,
 * so that no two share a name, and removes it on destruction.
 */
#include "liveops/html/screen/ScreenImage.h"

#include <string>

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

PageImage::~PageImage() {
    // A picture that was never drawn has no name and nothing to remove; at the game's end the
    // sprites may be gone first.
    if (name && Engine::Sprites::Exists()) Engine::Sprites::Current().Remove(*name);
}

const Engine::Sprite& PageImage::Sprite() const {
    static int count = 0;
    if (!name) {
        name = Engine::Name("page-picture-" + std::to_string(++count));
        Engine::Sprites::Current().Add(*name, picture);
    }
    return Engine::Sprites::Current().Get(*name);
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
