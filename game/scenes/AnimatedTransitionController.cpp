#include "game/scenes/AnimatedTransitionController.h"

#include "engine/scene/World.h"
#include "engine/storage/AssetCatalog.h"

namespace Rivoze::Global::TransitionAnimation {

using Engine::Handle;
using Engine::Task;

Task<> AnimatedTransitionController::Run(Handle<AnimatedTransitionController> self, std::string scenePath) {
    const Task<> hidden = self->DoTransitionInAnimation();
    co_await hidden;

    if (scenePath.empty()) {
        const std::string& key = self->nextSceneAssetReference;
        scenePath = Engine::AssetCatalog::Current().HasScene(key) ? key : self->nextScene;
    }
    const Task<> loaded = Engine::World::Current().LoadScene(scenePath)->Done();
    try {
        co_await loaded;
    } catch (const std::exception&) {
        // The world has told what was wrong; the screen must not stay covered.
    }

    const Task<> shown = self->DoTransitionOutAnimation();
    co_await shown;
    self->OnTransitionEnd();
}

}  // namespace Rivoze::Global::TransitionAnimation
