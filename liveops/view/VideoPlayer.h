#pragma once

#include "engine/core/Name.h"
#include "engine/scene/SceneObject.h"
#include "liveops/view/VideoReader.h"

namespace VUV::Liveops::DynamicRenderer {

// Shows a video on its object's picture: at once, silently, and for ever. Nothing is there until it has come.
class VideoPlayer : public Engine::Component {
public:
    void Play(const std::string& url);
    void Play(std::unique_ptr<VideoReader> video);

    void EveryFrame() override;
    void WhenDestroyed() override { Drop(); }

private:
    void Show(Engine::Picture picture);
    void Drop();

    std::unique_ptr<VideoReader> video;
    Engine::Name picture;
    float shown = 0;  // seconds, of the picture that stands there
};

}  // namespace VUV::Liveops::DynamicRenderer
