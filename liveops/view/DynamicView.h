#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/ui/Canvas.h"
#include "liveops/core/assets/IAssetLoader.h"
#include "liveops/core/logging/ILogger.h"
#include "liveops/view/AttributeLoader.h"
#include "liveops/view/DynamicRendererEvents.h"
#include "liveops/view/DynamicViewConfig.h"
#include "liveops/view/Timer.h"

namespace VUV::Liveops::DynamicRenderer {

// What a view without a canvas of the caller's can fill, in its units: those that all screens of the game
// have.
Viewport ScreenCanvas();

class IDynamicView {
public:
    virtual ~IDynamicView() = default;

    // The first of its objects; none before it was loaded.
    virtual Engine::SceneObject* ViewObject() const = 0;
    virtual Engine::Canvas* Canvas() const = 0;

    virtual void Load(const DynamicViewConfig& config) = 0;
    virtual void Show() = 0;
    virtual void Hide() = 0;
    virtual void Destroy() = 0;
};

// An offer as objects of the game's interface, which are made anew when the screen gets another size. Its
// pictures and fonts are those that were loaded before.
class DynamicView final : public IDynamicView, public Engine::Handled {
public:
    using OnCTA = std::function<void(const DynamicControllerCTAArgs&)>;

    struct Options {
        std::shared_ptr<const Vuderaz::Logging::ILogger> logger = Vuderaz::Logging::NullLogger();
        Engine::Handle<Core::AssetLoader::IAssetLoader> assetLoader;
        std::string name;
        // Without one the view makes its own, above everything else, which is hidden until it is shown.
        Engine::Handle<Engine::Canvas> canvas;
        OnCTA onCTA;
        std::shared_ptr<const IAttributeLoader> attributeLoader;
        Countdown countdown;
    };
    explicit DynamicView(Options options)
        : options(std::move(options)),
          canvas(this->options.canvas),
          isOwnCanvas(!canvas) {}

    Engine::SceneObject* ViewObject() const override {
        return objects.empty() ? nullptr : objects.front().Get();
    }
    Engine::Canvas* Canvas() const override { return canvas.Get(); }

    void Load(const DynamicViewConfig& config) override;
    void Show() override;
    void Hide() override;
    // With the canvas, if the view made it.
    void Destroy() override;

private:
    void MakeCanvas();
    void Build();
    void Rebuild();

    Options options;
    DynamicViewConfig config;
    Engine::Vec2 builtFor;
    Engine::Handle<Engine::Canvas> canvas;
    // One that was given and has gone since isn't replaced.
    const bool isOwnCanvas;
    // All that stand on the canvas.
    std::vector<Engine::Handle<Engine::SceneObject>> objects;
};

}  // namespace VUV::Liveops::DynamicRenderer
