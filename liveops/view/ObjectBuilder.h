#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/ui/Label.h"
#include "liveops/view/DynamicView.h"
#include "liveops/view/DynamicViewConfig.h"

namespace VUV::Liveops::DynamicRenderer {

// Puts the objects of an offer on the screen, each with its picture, text, countdown and button.
class ObjectBuilder {
public:
    ObjectBuilder(const DynamicView::Options& options, Engine::Vec2 canvasSize)
        : options(options),
          canvasSize(canvasSize) {}

    Engine::SceneObject& Build(const ObjectConfig& config, Engine::SceneObject& parent,
                               Engine::Vec2 parentSize);

private:
    Engine::Vec2 SizeOf(const ObjectConfig& config, Engine::Vec2 parentSize) const;

    void Add(const ImageConfig& image, Engine::SceneObject& object);
    void Add(const VideoConfig& video, Engine::SceneObject& object);
    void Add(const ButtonConfig& button, Engine::SceneObject& object);
    void Add(const TimerConfig& timer, Engine::SceneObject& object);
    void Add(const LabelConfig& label, Engine::SceneObject& object);

    // Over the whole object, and a shadow of it behind if the template wants one.
    Engine::Label& AddText(const LabelConfig& config, Engine::SceneObject& object, const std::string& name);
    Engine::TextStyle StyleOf(const LabelConfig& config) const;

    const DynamicView::Options& options;
    Engine::Vec2 canvasSize;
};

}  // namespace VUV::Liveops::DynamicRenderer
