/*
 * Takes one offer from its template to the screen and away again. Load parses the template, waits
 * for the assets and only then has the view build, because building relies on them. The shared
 * events are raised after the view has acted. The offer can be closed during the wait, so the load
 * checks for that when it resumes.
 */
#include "liveops/view/DynamicViewController.h"

#include <stdexcept>
#include <utility>

namespace VUV::Liveops::DynamicRenderer {

DynamicViewController::DynamicViewController(DynamicView::Options options,
                                             std::unique_ptr<IDynamicViewParser> parser, std::any context,
                                             std::unique_ptr<IDynamicView> givenView)
    : context(std::move(context)),
      logger(options.logger),
      assetLoader(options.assetLoader),
      configParser(std::move(parser)),
      view(std::move(givenView)) {
    if (!assetLoader) throw std::invalid_argument("AssetLoader cannot be null");
    if (!configParser) throw std::invalid_argument("Parser cannot be null");
    // A given view is used as it is; the tap handler below goes only into the usual one.
    if (view) return;
    // The handle makes a tap that comes after the controller has gone do nothing.
    options.onCTA = [self =
                         Engine::Handle<DynamicViewController>(this)](const DynamicControllerCTAArgs& args) {
        if (self) self->HandleCTA(args);
    };
    view = std::make_unique<DynamicView>(std::move(options));
}

Engine::Task<Engine::Result<>> DynamicViewController::Load() { return LoadView(this); }

Engine::Task<Engine::Result<>> DynamicViewController::LoadView(Engine::Handle<DynamicViewController> self) {
    const std::optional<DynamicViewConfig> config = self->configParser->Parse();
    if (!config) {
        self->logger->LogError("Error loading dynamic view");
        co_return Engine::MakeError("The template makes no view");
    }
    const Engine::Result<> loaded = co_await self->assetLoader->LoadAssets(config->GetRequiredAssets());
    // The controller may have gone during the wait, so the handle is tested before any member is
    // touched.
    if (!self || !self->assetLoader) co_return Engine::MakeError("The offer has gone");
    // Destroy has unloaded already, but assets may have arrived since then. A failed load can
    // leave some behind too.
    if (self->isDestroyed || !loaded) self->assetLoader->UnloadAssets();
    if (self->isDestroyed) co_return Engine::MakeError("The offer was closed");
    if (!loaded) {
        self->logger->LogError("Error to cache assets: {problem}", Engine::Describe(loaded.error()));
        co_return loaded;
    }
    self->view->Load(*config);
    DynamicRendererEvents::OnLoad({self.Get()});
    co_return Engine::Result<>();
}

void DynamicViewController::Show() {
    view->Show();
    DynamicRendererEvents::OnShow({this});
}

void DynamicViewController::Hide() {
    view->Hide();
    DynamicRendererEvents::OnHide({this});
}

void DynamicViewController::Destroy() {
    // The flag is set before anything else, so a second call, even from a listener of OnDestroyed,
    // neither unloads nor announces again.
    if (std::exchange(isDestroyed, true)) return;
    // The view goes first, as its objects use the assets that are unloaded next.
    view->Destroy();
    if (assetLoader) assetLoader->UnloadAssets();
    DynamicRendererEvents::OnDestroyed({this});
}

void DynamicViewController::HandleCTA(DynamicControllerCTAArgs args) {
    // Listeners hear the taps of all offers, and this tells them which one it was.
    args.controller = this;
    DynamicRendererEvents::OnCTA(args);
}

}  // namespace VUV::Liveops::DynamicRenderer
