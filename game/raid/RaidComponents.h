#pragma once

#include "engine/scene/Templates.h"

namespace Game {

void RegisterRaidComponents(Engine::ComponentTypes& types);

}  // namespace Game
