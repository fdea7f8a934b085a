#pragma once

#include <optional>

#include "engine/core/Name.h"
#include "engine/draw/Picture.h"
#include "engine/draw/Sprites.h"
#include "liveops/html/adapter/RImage.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

// A picture that came with a page. It goes among the game's own when it is first drawn, which happens on the
// game's thread, and leaves them with the last page that shows it.
class ScreenImage : public RImage {
public:
    explicit ScreenImage(Engine::Picture picture) : picture(std::move(picture)) {}
    ~ScreenImage() override;

    double Width() const override { return picture.width; }
    double Height() const override { return picture.height; }

    const Engine::Sprite& Sprite() const;

private:
    Engine::Picture picture;
    mutable std::optional<Engine::Name> name;
};

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
