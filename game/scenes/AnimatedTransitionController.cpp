#include "game/scenes/AnimatedTransitionController.h"

#include "engine/scene/World.h"
#include "engine/storage/AssetCatalog.h"

namespace Rivoze::Global::TransitionAnimation {

using Engine::Handle;
using Engine::Task;

Task<> AnimatedTransitionController::Run(Handle<AnimatedTransitionController> self, std::string scenePath) {
    Engine::Token isLeaving = leaving.Take();
    co_await self->DoTransitionInAnimation();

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
    isLeaving = nullptr;

    co_await self->DoTransitionOutAnimation();
    self->OnTransitionEnd();
}

}  // namespace Rivoze::Global::TransitionAnimation
