#pragma once

#include <string>
#include <vector>

#include "engine/scene/Singleton.h"
#include "game/scenes/AnimatedTransitionController.h"

namespace Rivoze::Global::TransitionAnimation {

// Knows the game's animated transitions by name, and stays when scenes change.
class PersistentAnimatedTransitionController
    : public Engine::Singleton<PersistentAnimatedTransitionController> {
public:
    static auto Fields() { return Engine::Members<&PersistentAnimatedTransitionController::transitions>(); }

    // Of two with one name the later one counts.
    std::vector<Engine::Handle<AnimatedTransitionController>> transitions;

    // Runs a transition to a scene, or to the one that it was made for. One that nobody knows is logged.
    Engine::Task<> TransitionTo(std::string transitionId, std::string scenePath);
    Engine::Task<> Transition(std::string transitionId);

    void WhenCreated() override;

private:
    AnimatedTransitionController* Find(const std::string& transitionId) const;
};

}  // namespace Rivoze::Global::TransitionAnimation

namespace Game {
using Rivoze::Global::TransitionAnimation::PersistentAnimatedTransitionController;
}
