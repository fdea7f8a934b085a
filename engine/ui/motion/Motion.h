#pragma once

#include "engine/core/Curve.h"

namespace Engine {

class SceneObject;

// How things move on every screen, so that all of it feels like the work of one hand. What an animator shows
// has its numbers in "animators/kit".
namespace Motion {

// A tick or a star falls into its place.
void Pop(SceneObject& object, float delay = 0);
// Something won comes out of nothing, past its size and back.
void Appear(SceneObject& object, float delay = 0);
// A meter has taken something in.
void Squash(SceneObject& object);

inline constexpr float appearSeconds = 0.3f;
inline constexpr float rollSeconds = 0.6f;

}  // namespace Motion
}  // namespace Engine
