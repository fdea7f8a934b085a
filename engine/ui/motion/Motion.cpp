#include "engine/ui/motion/Motion.h"

#include "engine/animation/Pulse.h"

namespace Engine::Motion {
namespace {

const Curve pop({{0, 1.6f}, {0.2f, 1, 0, 0, Easing::InQuad}});
const Curve appear({{0, 0.1f}, {appearSeconds, 1, 0, 0, Easing::OutBack}});
const Curve squash({{0, 1}, {0.15f, 0.82f, 0, 0, Easing::OutQuad}, {0.3f, 1, 0, 0, Easing::OutBack}});

}  // namespace

void Pop(SceneObject& object, float delay) { object.GetOrAdd<Pulse>().Play(pop, delay); }
void Appear(SceneObject& object, float delay) { object.GetOrAdd<Pulse>().Play(appear, delay); }
void Squash(SceneObject& object) {
    // A handful that comes together squashes it once, and not again and again from the start.
    Pulse& pulse = object.GetOrAdd<Pulse>();
    if (!pulse.IsPlaying()) pulse.Play(squash);
}

}  // namespace Engine::Motion
