/*
 * Finds a transition by its identifier in `transitions` and awaits its run, so that the caller's
 * task ends with it. For an unknown identifier an error is logged instead.
 */
#include "game/scenes/PersistentAnimatedTransitionController.h"

#include <ranges>

#include "engine/core/Journal.h"

namespace Rivoze::Global::TransitionAnimation {

using Engine::Task;

void PersistentAnimatedTransitionController::WhenCreated() {
    // Keeps the list alive when the scene that holds it goes.
    Object().KeepAcrossScenes();
    Singleton::WhenCreated();
}

AnimatedTransitionController* PersistentAnimatedTransitionController::Find(
    const std::string& transitionId) const {
    // Goes from the back: with one identifier at 0 and 2, the entry at 2 is returned. Empty
    // handles are passed over.
    for (const auto& transition : transitions | std::views::reverse) {
        if (transition && transition->TransitionIdentifier() == transitionId) return transition.Get();
    }
    return nullptr;
}

// The strings are copies, so they outlast the caller's own during the wait.
Task<> PersistentAnimatedTransitionController::TransitionTo(std::string transitionId, std::string scenePath) {
    if (AnimatedTransitionController* known = Find(transitionId)) {
        co_await known->TransitionTo(std::move(scenePath));
        co_return;
    }
    Engine::LogError("Called transitionTo for unregistered transition controller with id " + transitionId +
                     ".");
}

Task<> PersistentAnimatedTransitionController::Transition(std::string transitionId) {
    if (AnimatedTransitionController* known = Find(transitionId)) {
        co_await known->Transition();
        co_return;
    }
    Engine::LogError("Called transition for unregistered transition controller with id " + transitionId +
                     ".");
}

}  // namespace Rivoze::Global::TransitionAnimation
