#pragma once

#include "engine/core/Math.h"
#include "engine/data/Json.h"

namespace Engine {

// Lets DataWriter write colours, "#RRGGBBAA", as DataReader reads them.
Json WriteTo(const Color& color);

}  // namespace Engine
