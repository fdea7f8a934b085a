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
    if (view) return;
    options.onCTA = [self =
                         Engine::Handle<DynamicViewController>(this)](const DynamicControllerCTAArgs& args) {
        if (self) self->HandleCTA(args);
    };
    view = std::make_unique<DynamicView>(std::move(options));
}

void DynamicViewController::Load() {
    std::optional<DynamicViewConfig> config = configParser->Parse();
    if (!config) return logger->LogError("Error loading dynamic view");
    wantedLoad = ++lastLoad;
    LoadView(this, std::move(*config));
}

Engine::Task<> DynamicViewController::LoadView(Engine::Handle<DynamicViewController> self,
                                               DynamicViewConfig config) {
    const int number = self->lastLoad;
    const auto load = self->assetLoader->LoadAssets(config.GetRequiredAssets());
    const Engine::Result<> loaded = co_await load;
    if (!self || !self->assetLoader) co_return;
    if (self->wantedLoad != number) {
        if (self->wantedLoad == 0) self->assetLoader->UnloadAssets();
        co_return;
    }
    if (!loaded) {
        self->assetLoader->UnloadAssets();
        self->logger->LogError("Error to cache assets: {problem}", Engine::Describe(loaded.error()));
        co_return;
    }
    self->view->Load(config);
    DynamicRendererEvents::OnLoad({self.Get()});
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
    wantedLoad = 0;
    view->Destroy();
    if (assetLoader) assetLoader->UnloadAssets();
    DynamicRendererEvents::OnDestroyed({this});
}

void DynamicViewController::HandleCTA(DynamicControllerCTAArgs args) {
    args.controller = this;
    DynamicRendererEvents::OnCTA(args);
}

}  // namespace VUV::Liveops::DynamicRenderer
