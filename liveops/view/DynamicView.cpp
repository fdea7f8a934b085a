/*
 * Builds a config's objects on a canvas, either the caller's or one that the first Load makes.
 * Load keeps the config, so that a change of the canvas's size can build the objects again from
 * it. Show and Hide switch the canvas as a whole, not the single objects.
 */
#include "liveops/view/DynamicView.h"

#include <limits>
#include <utility>

#include "engine/frame/Screen.h"
#include "engine/scene/World.h"
#include "engine/ui/Image.h"
#include "liveops/view/ObjectBuilder.h"

namespace VUV::Liveops::DynamicRenderer {

Viewport ScreenCanvas() {
    const Engine::Screen& screen = Engine::Screen::Current();
    // A screen 1170 pixels wide at scale 3 is 390 units wide.
    return {screen.Size().x / screen.Scale(), screen.Size().y / screen.Scale()};
}

void DynamicView::MakeCanvas() {
    Engine::SceneObject& object = Engine::World::Current().Create(options.name);
    object.KeepAcrossScenes();
    auto& made = object.Add<Engine::Canvas>();
    made.layer = std::numeric_limits<int>::max();
    canvas = made;
}

void DynamicView::Load(const DynamicViewConfig& newConfig) {
    if (isOwnCanvas && !canvas) MakeCanvas();
    if (!canvas) return options.logger->LogError("The canvas of {offer} has gone", options.name);
    config = newConfig;
    // ViewObject looks at the first handle, so a dead one in front would make the view seem
    // unloaded and stop Rebuild.
    std::erase_if(objects, [](const auto& object) { return !object; });
    Build();
    Engine::SceneObject& top = canvas->Object();
    Engine::UiRect::Of(top)->resized.Subscribe(Engine::Handle<DynamicView>(this), [this] { Rebuild(); });
    if (isOwnCanvas) top.SetActive(false);
}

void DynamicView::Build() {
    Engine::SceneObject& top = canvas->Object();
    builtFor = Engine::UiRect::Of(top)->Size();
    ObjectBuilder builder(options, builtFor);
    for (const ObjectConfig& object : config.objects) {
        Engine::SceneObject& built = builder.Build(object, top, builtFor);
        // No finger gets through to what lies below the page.
        auto* ground = built.Get<Engine::Image>();
        // An object without a picture gets a fully transparent one, so that there is something to
        // take the hits.
        if (ground == nullptr) {
            ground = &built.Add<Engine::Image>();
            ground->SetColor(Engine::Color{}.WithAlpha(0));
        }
        ground->takesHits = true;
        objects.push_back(built);
    }
}

void DynamicView::Rebuild() {
    // Until something is built there is nothing to replace, and a size equal to builtFor keeps the
    // present objects.
    if (!ViewObject() || Engine::UiRect::Of(canvas->Object())->Size() == builtFor) return;
    // The list is emptied before Build adds to it; otherwise the old handles would stay in front
    // of the new ones.
    for (const auto& object : std::exchange(objects, {})) {
        if (!object) continue;
        object->SetActive(false);
        object->Destroy();
    }
    Build();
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
    // On a caller's canvas a second call finds the list empty and ends here.
    if (isOwnCanvas ? !canvas : !ViewObject()) return;
    Engine::SceneObject& top = isOwnCanvas ? canvas->Object() : *ViewObject();
    // Its pictures may be gone before the frame ends.
    top.SetActive(false);
    top.Destroy();
    // It doesn't follow the canvas any more.
    objects.clear();
}

}  // namespace VUV::Liveops::DynamicRenderer
