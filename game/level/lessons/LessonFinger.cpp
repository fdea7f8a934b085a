#include "game/level/lessons/LessonFinger.h"

#include "engine/core/Clock.h"
#include "engine/core/Curve.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Element.h"

namespace Rivoze::Source::Match3 {

namespace {

using Engine::Curve;
using Engine::Easing;

// It comes, presses, slides over and lifts again.
constexpr float round = 1.7f;
const Curve opacity({{0, 0}, {0.15f, 1}, {1.15f, 1}, {1.35f, 0}});
const Curve size({{0, 1.25f}, {0.25f, 1.25f}, {0.4f, 1, 0, 0, Easing::OutQuad}, {1.05f, 1}, {1.2f, 1.2f}});
const Curve way({{0.45f, 0}, {0.95f, 1, 0, 0, Easing::InOutQuad}});

}  // namespace

void LessonFinger::Show(Engine::Vec3 newFrom, Engine::Vec3 newTo) {
    button = nullptr;
    from = newFrom;
    to = newTo;
    Begin();
}

void LessonFinger::PointAt(const Engine::SceneObject& newButton) {
    button = newButton;
    Begin();
}

void LessonFinger::Begin() {
    time = 0;
    Object().SetActive(true);
    EveryFrame();
}

float LessonFinger::SideOf(const Engine::Rect& area) const {
    return area.Center().x < Object().Parent()->Position().x - area.width / 4 ? 1.0f : -1.0f;
}

void LessonFinger::EveryFrame() {
    float side = 1, turn = 0;
    if (button) {
        const Engine::Rect area = Engine::Element::AreaOf(*button);
        side = SideOf(area);
        constexpr float fromAbove = 135, toTheEdge = 0.36f;
        turn = side * fromAbove;
        const Engine::Vec2 middle = area.Center();
        from = to = {middle.x + side * area.width * toTheEdge, middle.y + area.height * toTheEdge, 0};
    }
    Object().SetPosition(Engine::Mix(from, to, way.At(time)));
    Object().SetLocalEulerAngles({0, 0, turn});
    const float scale = size.At(time);
    Object().SetLocalScale({side * scale, scale, 1});
    Get<Engine::CanvasGroup>()->alpha = opacity.At(time);
    time += Engine::Clock::Current().DeltaSeconds();
    if (time > round) time = 0;
}

}  // namespace Rivoze::Source::Match3
