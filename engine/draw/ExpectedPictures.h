#pragma once

#include <vector>

#include "engine/draw/GlRenderer.h"
#include "engine/draw/Sprites.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

// Pictures that a scene doesn't show at first but soon may: their pages are read once it stands, so that
// whoever opens a dialog needn't wait for them.
class ExpectedPictures : public Component {
public:
    static auto Fields() { return Members<&ExpectedPictures::sprites, &ExpectedPictures::bodies>(); }

    void FirstFrame() override {
        constexpr float secondsToStand = 0.5f;
        After(secondsToStand, [this] {
            for (const Name sprite : sprites) Sprites::Current().Expect(sprite);
            if (bodies && GlRenderer::Exists()) GlRenderer::Current().ExpectBodies();
        });
    }

private:
    // One of each page is enough. The first are the most urgent: not all may find room.
    std::vector<Name> sprites;
    bool bodies = false;  // solid ones as well
};

}  // namespace Engine
