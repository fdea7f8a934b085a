#pragma once

#include <array>

#include "engine/core/Math.h"

namespace Engine {

// As the graphics card takes it: column by column.
using GlMatrix = std::array<float, 16>;

inline GlMatrix ToMatrix(const Placement& p) {
    return {p.right.x,   p.right.y,   p.right.z,   0, p.up.x,     p.up.y,     p.up.z,     0,
            p.forward.x, p.forward.y, p.forward.z, 0, p.origin.x, p.origin.y, p.origin.z, 1};
}

}  // namespace Engine
