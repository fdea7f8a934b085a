#pragma once

#include <string>

#include "engine/core/Math.h"
#include "engine/data/Members.h"
#include "engine/scene/Component.h"

namespace Rivoze::Source::Scenes {

// A way from one scene to another, as its template describes it.
class SceneTransition : public Engine::Component {
public:
    static auto Fields() {
        return Engine::Members<&SceneTransition::sceneReference, &SceneTransition::duration,
                               &SceneTransition::color>();
    }
    static auto Operations() { return Engine::Members<&SceneTransition::PerformTransition>(); }

    std::string sceneReference;
    // Of both halves together, in seconds.
    float duration = 1;
    Engine::Color color{0, 0, 0, 1};

    void PerformTransition();
};

}  // namespace Rivoze::Source::Scenes

namespace Game {
using Rivoze::Source::Scenes::SceneTransition;
}
