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
    static auto Fields() {
        using Self = ExpectedPictures;
        return Members<&Self::seconds, &Self::sprites, &Self::bodies>();
    }

    void FirstFrame() override {
        After(seconds, [this] {
            for (const Name sprite : sprites) Sprites::Current().Expect(sprite);
            if (bodies && GlRenderer::Exists()) GlRenderer::Current().ExpectBodies();
        });
    }

private:
    float seconds = 0.5f;  // until the scene stands
    // One of each page is enough. The first are the most urgent: not all may find room.
    std::vector<Name> sprites;
    bool bodies = false;  // solid ones as well
};

}  // namespace Engine
