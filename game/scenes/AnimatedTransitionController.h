#pragma once

#include <string>

#include "engine/async/Task.h"
#include "engine/core/Tokens.h"
#include "engine/scene/DataEvent.h"

namespace Rivoze::Global::TransitionAnimation {

// Changes the scene between two animations: one hides this scene, the other shows the next. Its object has to
// stay when scenes change.
class AnimatedTransitionController : public Engine::Component {
public:
    static auto Fields() {
        using Self = AnimatedTransitionController;
        return Engine::Members<&Self::nextScene, &Self::nextSceneAssetReference, &Self::OnTransitionEnd>();
    }

    virtual std::string TransitionIdentifier() const = 0;

    // To the scene given, or to the next one that was set if none is. Ignored while another one is on its way
    // to the next scene.
    Engine::Task<> TransitionTo(std::string scenePath) { return Run(this, std::move(scenePath)); }
    Engine::Task<> Transition() { return TransitionTo({}); }
    // One of them is about to leave the scene.
    static bool IsUnderWay() { return leaving.AnyOut(); }
    // Somebody leads elsewhere. The screen doesn't stay covered.
    static void Stop() { leaving.Forget(); }

    // When the second animation has played.
    Engine::DataEvent OnTransitionEnd;

protected:
    virtual Engine::Task<> DoTransitionInAnimation() = 0;
    virtual Engine::Task<> DoTransitionOutAnimation() = 0;

private:
    static Engine::Task<> Run(Engine::Handle<AnimatedTransitionController> self, std::string scenePath);
    Engine::Task<> Load(std::string scenePath) const;

    static inline Engine::Tokens leaving;
    Engine::Tokens playing;

    std::string nextScene;
    // Of a scene in the asset catalog, which comes before the other if it is there.
    std::string nextSceneAssetReference;
};

}  // namespace Rivoze::Global::TransitionAnimation

namespace Game {
using Rivoze::Global::TransitionAnimation::AnimatedTransitionController;
}
