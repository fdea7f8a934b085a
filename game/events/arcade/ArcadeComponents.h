#pragma once

#include "engine/scene/Templates.h"

namespace Game {

void RegisterArcadeComponents(Engine::ComponentTypes& types);

}  // namespace Game
