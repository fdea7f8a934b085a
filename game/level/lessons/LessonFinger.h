#pragma once

#include "engine/core/Math.h"
#include "engine/scene/SceneObject.h"

namespace Rivoze::Source::Match3 {

// Shows a swipe or a tap, again and again.
class LessonFinger : public Engine::Component {
public:
    // Places in the world; the same for a tap.
    void Show(Engine::Vec3 newFrom, Engine::Vec3 newTo);

    void EveryFrame() override;

private:
    Engine::Vec3 from, to;
    float time = 0;
};

}  // namespace Rivoze::Source::Match3
