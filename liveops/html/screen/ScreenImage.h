#pragma once

#include <optional>

#include "engine/core/Name.h"
#include "engine/draw/Picture.h"
#include "engine/draw/Sprites.h"
#include "liveops/html/adapter/RImage.h"
#include "liveops/html/values/Geometry.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

// A picture that pages can draw on the screen.
class ScreenImage : public RImage {
public:
    virtual const Engine::Sprite& Sprite() const = 0;
};

// One that came with a page. It goes among the game's own when it is first drawn, which happens on the game's
// thread, and leaves them with the last page that shows it.
class PageImage : public ScreenImage {
public:
    explicit PageImage(Engine::Picture picture) : picture(std::move(picture)) {}
    ~PageImage() override;

    double Width() const override { return picture.width; }
    double Height() const override { return picture.height; }
    const Engine::Sprite& Sprite() const override;
    const Engine::Picture& Content() const { return picture; }

private:
    Engine::Picture picture;
    mutable std::optional<Engine::Name> name;
};

// One of the game's own, as large as it shall be on pages.
class GameImage : public ScreenImage {
public:
    GameImage(Engine::Name name, RSize size) : name(name), size(size) {}

    double Width() const override { return size.width; }
    double Height() const override { return size.height; }
    const Engine::Sprite& Sprite() const override { return Engine::Sprites::Current().Get(name); }

private:
    Engine::Name name;
    RSize size;
};

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
