#pragma once

#include <cstddef>
#include <vector>

#include "engine/core/Name.h"
#include "engine/scene/Component.h"

namespace VUV::Liveops::DynamicRenderer {

// Shows the pictures of an animation on its object's image, one after the other and for ever.
class GifController final : public Engine::Component {
public:
    struct Frame {
        Engine::Name picture;
        float seconds = 0;
    };

    // The first one is up to whoever sets this: it changes once its time is over.
    void Setup(std::vector<Frame> newFrames, bool keepsRatio);

    void EveryFrame() override;

private:
    void KeepRatio();

    std::vector<Frame> frames;
    bool keepsRatio = false;
    std::size_t current = 0;
    float shown = 0;  // seconds
};

}  // namespace VUV::Liveops::DynamicRenderer
