#include "liveops/view/DynamicView.h"

#include <limits>

#include "engine/frame/Screen.h"
#include "engine/scene/World.h"
#include "liveops/view/ObjectBuilder.h"

namespace VUV::Liveops::DynamicRenderer {

Viewport ScreenCanvas() {
    const Engine::Screen& screen = Engine::Screen::Current();
    return {screen.Size().x / screen.Scale(), screen.Size().y / screen.Scale()};
}

void DynamicView::MakeCanvas() {
    Engine::SceneObject& object = Engine::World::Current().Create(options.name);
    object.KeepAcrossScenes();
    auto& made = object.Add<Engine::Canvas>();
    made.layer = std::numeric_limits<int>::max();
    canvas = made;
}

void DynamicView::Load(const DynamicViewConfig& config) {
    if (isOwnCanvas && !canvas) MakeCanvas();
    if (!canvas) return options.logger->LogError("The canvas of {offer} has gone", options.name);
    Engine::SceneObject& top = canvas->Object();
    const Engine::Vec2 size = Engine::UiRect::Of(top)->Size();
    ObjectBuilder builder(options, size);
    for (const ObjectConfig& object : config.objects) {
        Engine::SceneObject& built = builder.Build(object, top, size);
        if (!viewObject) viewObject = built;
    }
    if (isOwnCanvas) top.SetActive(false);
}

void DynamicView::Show() {
    if (!canvas) return options.logger->LogError("Cannot display an null canvas");
    canvas->Object().SetActive(true);
}

void DynamicView::Hide() {
    if (!canvas) return options.logger->LogError("Cannot hide an null canvas");
    canvas->Object().SetActive(false);
}

void DynamicView::Destroy() {
    if (isOwnCanvas ? !canvas : !viewObject) return;
    Engine::SceneObject& top = isOwnCanvas ? canvas->Object() : *viewObject;
    // Its pictures may be gone before the frame ends.
    top.SetActive(false);
    top.Destroy();
}

}  // namespace VUV::Liveops::DynamicRenderer
