#pragma once

#include "engine/async/Task.h"
#include "engine/core/Math.h"

namespace Engine {

// Draws a stroke over the screen as a finger does, or touches one place. Ends when the finger is lifted and
// what it touched has answered.
Task<> Stroke(Vec2 from, Vec2 to);

}  // namespace Engine
