#pragma once

#include <string>

#include "engine/core/Math.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "game/scenes/AnimatedTransitionController.h"

namespace Rivoze::Source {

// Changes the scene behind a cover: a colour hides the screen, the next scene takes the place of this one,
// and the colour goes again.
class Transition : public Engine::Component {
public:
    static constexpr Engine::Color night{0.07f, 0.15f, 0.31f, 1};

    // The cover comes in half of the duration, and goes in the other half. Ignored while another change is on
    // its way to the next scene.
    static void LoadLevel(const std::string& level, float duration, Engine::Color fadeColor = night) {
        Begin(level, duration, fadeColor, {});
    }
    // With something to look at on the cover, which stays a little longer then: a template with a CanvasGroup
    // that leaves nothing of the screen free.
    static void LoadLevelBehind(const std::string& picture, const std::string& level, float duration) {
        Begin(level, duration, night, picture);
    }
    // The scene is about to be left, behind a cover or an animation.
    static bool IsUnderWay() {
        return underWay || Global::TransitionAnimation::AnimatedTransitionController::IsUnderWay();
    }
    // Somebody leads elsewhere.
    static void Stop() {
        if (underWay) underWay->Object().Destroy();
        Global::TransitionAnimation::AnimatedTransitionController::Stop();
    }

private:
    static void Begin(const std::string& level, float duration, Engine::Color fadeColor,
                      const std::string& picture);
    Engine::Routine RunFade(std::string level, float duration, Engine::Color fadeColor);

    Engine::Handle<Engine::CanvasGroup> picture;
    Engine::Handle<Engine::Image> color;

    static inline Engine::Handle<Transition> underWay;
};

}  // namespace Rivoze::Source

namespace Game {
using Rivoze::Source::Transition;
}
