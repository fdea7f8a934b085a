/*
 * Covers the screen, loads the next scene and uncovers the screen again. The static leaving tokens
 * are shared by all controllers and admit one departure at a time, while playing keeps the
 * animations of one controller apart.
 */
#include "game/scenes/AnimatedTransitionController.h"

#include "engine/async/Waits.h"
#include "engine/scene/World.h"
#include "engine/storage/AssetCatalog.h"

namespace Rivoze::Global::TransitionAnimation {

using Engine::Handle;
using Engine::Task;

Task<> AnimatedTransitionController::Run(Handle<AnimatedTransitionController> self, std::string scenePath) {
    if (IsUnderWay()) co_return;
    // Held from before the first wait, so that a second call during it is ignored.
    Engine::Token isLeaving = leaving.Take();
    // What still shows this scene can't hide it yet.
    while (self->playing.AnyOut()) co_await Engine::NextFrame();
    const Engine::Token isPlaying = self->playing.Take();
    co_await self->DoTransitionInAnimation();

    // Stop makes the controller forget the token held here, so a newly taken one differs and the
    // load is skipped.
    const bool isStopped = isLeaving != leaving.Take();
    if (!isStopped) co_await self->Load(std::move(scenePath));
    // Given up before the second animation, so that a new transition can be asked for while the
    // screen is still being uncovered.
    isLeaving = nullptr;

    co_await self->DoTransitionOutAnimation();
    self->OnTransitionEnd();
}

Task<> AnimatedTransitionController::Load(std::string scenePath) const {
    if (scenePath.empty()) {
        const std::string& key = nextSceneAssetReference;
        scenePath = Engine::AssetCatalog::Current().HasScene(key) ? key : nextScene;
    }
    const Task<> loaded = Engine::World::Current().LoadScene(scenePath)->Done();
    try {
        co_await loaded;
    } catch (const std::exception&) {
        // The world has told what was wrong; the screen must not stay covered.
    }
}

}  // namespace Rivoze::Global::TransitionAnimation
