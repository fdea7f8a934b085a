#pragma once

#include <any>
#include <memory>
#include <string>

#include "liveops/view/DynamicView.h"
#include "liveops/view/DynamicViewHTMLParser.h"

namespace VUV::Liveops::DynamicRenderer {

// One offer on the screen, for whoever put it there. What happens to it is told by DynamicRendererEvents.
class IDynamicViewController {
public:
    virtual ~IDynamicViewController() = default;

    virtual IDynamicView& View() = 0;
    // What the caller gave along, such as the offer that this is.
    virtual const std::any& Context() const = 0;

    // Ends when it is built, or with the reason why it won't be. Hidden until it is shown, unless it stands
    // on a canvas of the caller's.
    virtual Engine::Task<Engine::Result<>> Load() = 0;
    virtual void Show() = 0;
    virtual void Hide() = 0;
    virtual void Destroy() = 0;
};

// Reads an offer's template, loads what it needs, and builds the view of it.
class DynamicViewController final : public IDynamicViewController, public Engine::Handled {
public:
    // The view's options say which assets, canvas and attributes; a view of the caller's can stand in for the
    // usual.
    DynamicViewController(DynamicView::Options options, std::unique_ptr<IDynamicViewParser> configParser,
                          std::any context = {}, std::unique_ptr<IDynamicView> view = nullptr);

    IDynamicView& View() override { return *view; }
    const std::any& Context() const override { return context; }

    Engine::Task<Engine::Result<>> Load() override;
    void Show() override;
    void Hide() override;
    // For good. Gives the offer's assets back as well.
    void Destroy() override;

private:
    static Engine::Task<Engine::Result<>> LoadView(Engine::Handle<DynamicViewController> self);
    void HandleCTA(DynamicControllerCTAArgs args);

    bool isDestroyed = false;
    std::any context;
    std::shared_ptr<const Vuderaz::Logging::ILogger> logger;
    Engine::Handle<Core::AssetLoader::IAssetLoader> assetLoader;
    std::unique_ptr<IDynamicViewParser> configParser;
    std::unique_ptr<IDynamicView> view;
};

}  // namespace VUV::Liveops::DynamicRenderer
