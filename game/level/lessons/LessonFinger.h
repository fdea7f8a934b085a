#pragma once

#include "engine/core/Math.h"
#include "engine/scene/SceneObject.h"

namespace Rivoze::Source::Match3 {

// Shows a swipe or a tap, again and again.
class LessonFinger : public Engine::Component {
public:
    // Places in the world; the same for a tap.
    void Show(Engine::Vec3 newFrom, Engine::Vec3 newTo);
    // Taps a button from beside it, so that one sees what it is.
    void PointAt(const Engine::SceneObject& newButton);

    void EveryFrame() override;

private:
    void Begin();
    // To the side on which there is more room: 1 is the right one.
    float SideOf(const Engine::Rect& area) const;

    Engine::Vec3 from, to;
    Engine::Handle<const Engine::SceneObject> button;
    float time = 0;
};

}  // namespace Rivoze::Source::Match3
